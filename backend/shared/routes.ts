/** The table of all addresses: each has one owner, in whatever order the features come. */
import type { Handler, Routes } from './server.ts'

interface Route {
  owner: string
  /** Method and path as the owner wrote them */
  address: string
  handler: Handler
}

/** A place in the tree of addresses, which grows by one part of a path at a time */
interface Place {
  fixed: Map<string, Place>
  /** Beyond a `:name` */
  open?: Place
  route?: Route
}
const newPlace = (): Place => ({ fixed: new Map() })

const isOpen = (part: string) => part.startsWith(':')
const partsOf = (method = '', path = '') => [method, ...path.split('/').slice(1)]

function placeAfter(place: Place, part: string): Place {
  if (isOpen(part)) {
    place.open ??= newPlace()
    return place.open
  }
  const next = place.fixed.get(part) ?? newPlace()
  place.fixed.set(part, next)
  return next
}

/** A part that stands in an address as it is wins over a `:name`, the first difference from the left decides. */
function search(place: Place, parts: string[], at = 0): Route | undefined {
  const part = parts[at]
  if (part === undefined) return place.route
  const fixed = place.fixed.get(part)
  return (fixed && search(fixed, parts, at + 1)) ?? (place.open && search(place.open, parts, at + 1))
}

/** Finds the handler of a request, with the parts of the path that its address leaves open. */
export function routeTable(features: Record<string, Routes | Routes[]>) {
  const root = newPlace()
  const rows = Object.entries(features).flatMap(([owner, routes]) =>
    [routes].flat().flatMap((some) => Object.entries(some).map(([address, handler]) => ({ owner, address, handler }))),
  )
  for (const route of rows) {
    const place = partsOf(...route.address.split(' ')).reduce(placeAfter, root)
    const other = place.route
    if (other)
      throw new Error(
        `Two owners of one address: "${other.address}" in ${other.owner} and "${route.address}" in ${route.owner}`,
      )
    place.route = route
  }

  return (method = '', path = '') => {
    const given = partsOf(method, path)
    const route = search(root, given)
    if (!route) return undefined
    const names = partsOf(...route.address.split(' '))
    try {
      const open = names.flatMap((name, at) =>
        isOpen(name) ? [[name.slice(1), decodeURIComponent(given[at] ?? '')]] : [],
      )
      return { handler: route.handler, params: Object.fromEntries(open) as Record<string, string> }
    } catch {
      // anybody may send anything, also what no address can be
      return undefined
    }
  }
}
