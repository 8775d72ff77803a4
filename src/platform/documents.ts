/** Shows a file in the phone's viewer for its type; where no window may open for it, it is saved. */
export function openDocument(file: Blob, type: string): void {
  const address = URL.createObjectURL(new Blob([file], { type }))
  if (!open(address)) {
    const link = document.createElement('a')
    link.href = address
    link.download = ''
    link.click()
  }
  // the viewer has read it by then
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
