import { regionTable } from './regionTable'

interface City {
  readonly name: string
  readonly area: readonly string[]
}

export interface Province {
  readonly name: string
  readonly city: readonly City[]
}

function readCity(line: string): City {
  const [name = '', ...area] = line.split(' ')
  return { name, area }
}

/** China's provinces with their cities and areas, 45 KB of text: import it in pages only, never where the app starts. */
export const regionList: readonly Province[] = regionTable.split('\n\n').map((block) => {
  const [name = '', ...cities] = block.split('\n')
  return { name, city: cities.map(readCity) }
})
