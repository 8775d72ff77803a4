import { expect, test } from 'vitest'
import { picturesOf } from './posts'

test.each([
  { imgs: '["http://a/1.jpg","http://a/2.jpg"]', gives: ['http://a/1.jpg', 'http://a/2.jpg'] },
  { imgs: 'media/1.jpg,media/2.jpg', gives: ['media/1.jpg', 'media/2.jpg'] },
  { imgs: '[]', gives: [] },
  { imgs: null, gives: [] },
  // looks like a list and is none
  { imgs: '[http://a/1.jpg]', gives: [] },
])('the pictures of $imgs', ({ imgs, gives }) => {
  expect(picturesOf(imgs)).toEqual(gives)
})
