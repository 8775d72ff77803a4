import type { Component } from 'vue'

const pages = import.meta.glob<Component>('./pages/**/*.vue', { import: 'default' })

/** The page of a route, loaded when it is first opened; nothing where none has been built. */
// a build has its own way to the pages, which fetches fewer files: see build/chunks.ts
export const loadPage = async (route: string): Promise<Component | undefined> => pages[`.${route}.vue`]?.()
