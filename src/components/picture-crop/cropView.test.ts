import { expect, test } from 'vitest'
import { cutOut, FRAME, keepFilled } from './cropView'

const wide = { width: 1600, height: 800 }

test.each([
  { moved: { x: 0, y: 0, zoom: 1 }, cut: [400, 0, 800] },
  { moved: { x: 9999, y: 50, zoom: 1 }, cut: [0, 0, 800] },
  { moved: { x: -9999, y: 0, zoom: 0.2 }, cut: [800, 0, 800] },
  { moved: { x: 0, y: 9999, zoom: 2 }, cut: [600, 0, 400] },
  { moved: { x: 0, y: 0, zoom: 9 }, cut: [640, 240, 320] },
  { moved: { x: -FRAME / 4, y: 0, zoom: 1 }, cut: [600, 0, 800] },
])('moved to $moved, the frame holds $cut', ({ moved, cut }) => {
  const { x, y, width } = cutOut(wide, keepFilled(wide, moved))
  expect([x, y, width].map(Math.round)).toEqual(cut)
})
