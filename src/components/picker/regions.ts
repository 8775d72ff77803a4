import type { Province } from '@/common/regionList'

/** The names to choose from at each level, as far as those above have been chosen. */
export function regionLevels(provinces: readonly Province[], [province, city]: readonly string[]): readonly string[][] {
  const cities = provinces.find(({ name }) => name === province)?.city ?? []
  const areas = cities.find(({ name }) => name === city)?.area ?? []
  return [provinces.map(({ name }) => name), cities.map(({ name }) => name), [...areas]]
}

/** The three names that a stored text joins; none where it was written by other rules. */
export function regionPath(provinces: readonly Province[], text: string): string[] {
  for (const province of provinces) {
    if (!text.startsWith(province.name)) continue
    for (const city of province.city) {
      const area = city.area.find((name) => province.name + city.name + name === text)
      if (area) return [province.name, city.name, area]
    }
  }
  return []
}
