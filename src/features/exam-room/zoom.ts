/** Sizes of a question and of its options, in rem. */
const sizes = [
  [0.9, 0.7],
  [1, 0.8],
  [1.1, 0.9],
  [1.2, 1],
  [1.3, 1.1],
  [1.4, 1.2],
  [1.5, 1.3],
  [1.6, 1.4],
] as const

/** Between the fourth and the fifth size: a size of its own, to which no button leads back */
export const START = 3.5

export const larger = (step: number): number => Math.min(sizes.length - 1, Math.floor(step) + 1)
export const smaller = (step: number): number => Math.max(0, Math.ceil(step) - 1)

export function sizesAt(step: number): { question: string; options: string } {
  const [question, options] = sizes[step] ?? [1.125, 0.9375]
  const size = (rem: number) => `calc(${rem}rem * var(--user-scale, 1))`
  return { question: size(question), options: size(options) }
}
