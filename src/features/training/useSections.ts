import { onBeforeUnmount, onMounted, ref, type ShallowRef } from 'vue'

/** Which part of a long page is being read, and the way to each. The parts are the children of `holder`. */
export function useSections(holder: Readonly<ShallowRef<HTMLElement | null>>) {
  const current = ref(0)
  /** The last part may be too short to reach the top: the tap counts until the user scrolls */
  let led = false
  const seen = new Set<Element>()
  const parts = () => [...(holder.value?.children ?? [])]

  // the upper half of the screen, below the bars
  const observer = new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) isIntersecting ? seen.add(target) : seen.delete(target)
      const first = parts().findIndex((part) => seen.has(part))
      if (!led && first >= 0) current.value = first
    },
    { rootMargin: '-100px 0px -50% 0px' },
  )
  onMounted(() => {
    for (const part of parts()) observer.observe(part)
  })
  onBeforeUnmount(() => observer.disconnect())

  return {
    current,
    lead(part: number): void {
      led = true
      current.value = part
      parts()[part]?.scrollIntoView({ behavior: 'smooth' })
    },
    followScroll(): void {
      led = false
    },
  }
}
