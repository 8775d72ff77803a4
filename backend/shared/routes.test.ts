/*
 * Checks that the route table picks the same handler whatever order the features come in, and that
 * it refuses two owners of one address. The sample addresses overlap on purpose, so that fixed and
 * open parts compete.
 */
import { expect, test } from 'vitest'
import { routeTable } from './routes.ts'

/**
 * `/goods/list/all` gives the fixed `list` a branch of its own, so a search for `/goods/list/x/`
 * enters it, fails and has to turn back to `:id`.
 */
const features: Parameters<typeof routeTable>[0] = {
  shop: [{ 'GET /goods/:id': () => 'one' }, { 'GET /goods/:id/:part/': () => 'part' }],
  home: { 'GET /goods/list': () => 'list', 'POST /goods/:name': () => 'new', 'GET /goods/list/all': () => 'all' },
}
const upsideDown = Object.fromEntries(Object.entries(features).reverse())

test.each([
  ['GET', '/goods/7', 'one', { id: '7' }],
  ['GET', '/goods/%E8%88%B9%2F1', 'one', { id: '船/1' }],
  ['GET', '/goods/list', 'list', {}],
  ['POST', '/goods/list', 'new', { name: 'list' }],
  // where the fixed part leads nowhere, the open one may
  ['GET', '/goods/list/x/', 'part', { id: 'list', part: 'x' }],
  ['GET', '/goods/%', undefined, undefined],
  ['GET', '/goods/', 'one', { id: '' }],
  ['GET', '/goods', undefined, undefined],
  ['DELETE', '/goods/7', undefined, undefined],
])('%s %s is answered by one handler, in any order of the features', (method, path, reply, params) => {
  for (const table of [routeTable(features), routeTable(upsideDown)]) {
    const found = table(method, path)
    // Where nothing is found, the optional chaining gives undefined, which is what those rows
    // expect as reply and params.
    expect(found?.handler({ params: {}, query: {}, body: {}, origin: '' })).toBe(reply)
    expect(found?.params).toEqual(params)
  }
})

test.each([
  [
    'two features',
    { shop: { 'GET /goods/:id': () => 1 }, home: { 'GET /goods/:good': () => 2 } },
    /:id.* in shop .*:good.* in home/,
  ],
  ['one feature', { shop: [{ 'GET /goods': () => 1 }, { 'GET /goods': () => 2 }] }, /in shop and .* in shop/],
])('an address that %s answers twice ends the start', (_, twice, sentence) => {
  // The error comes while the table is being built, before any request is looked up.
  expect(() => routeTable(twice as Parameters<typeof routeTable>[0])).toThrow(sentence)
})
