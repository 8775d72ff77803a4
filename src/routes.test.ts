import { expect, test } from 'vitest'
import { entryRoute, homeRoute, routes, tabs } from './routes'

test('every address that the app starts from is a route', () => {
  for (const route of [entryRoute, homeRoute, ...tabs.map((tab) => tab.route)]) expect(routes).toHaveProperty([route])
})
