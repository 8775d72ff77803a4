import type { Component } from 'vue'

export interface Point {
  icon?: Component
  title: string
  text?: string
}

/** One card of a fixed page; it has whichever of these are given. */
export interface Block {
  title?: string
  text?: string
  points?: Point[]
}

/** A section that is folded away behind its heading. */
export interface Fold {
  title: string
  blocks: Block[]
}
