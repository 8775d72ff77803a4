/** What a browser keeps for the app. A phone keeps everything. */

/** Fails, in words for the user, where a browser keeps no files, as in Safari's private tabs: neither banks nor words. */
export async function requireFiles(): Promise<void> {
  await navigator.storage.getDirectory().catch((cause) => {
    throw new Error('无痕浏览时无法保存下载内容，请在普通窗口中打开', { cause })
  })
}

let asked = false

/**
 * Called when the user has something to lose: without this word a browser may delete it after days without a visit.
 * Some ask the user, and none must answer.
 */
export function askToKeep(): void {
  // a page without HTTPS has no such storage
  if (!asked) navigator.storage?.persist().catch((error) => console.log('not kept for good', error))
  asked = true
}
