/*
 * Feeds pieces of markup to `cleanHtml` and compares the result as exact text. The cases run from
 * what an article keeps, through what would run or leave the app, to what could lie over it.
 */
import { expect, test } from 'vitest'
import { cleanHtml } from './cleanHtml'

// Kept styles are read back from the browser's parsed style, hence `#ff0000` returns as `rgb(255,
// 0, 0)`. The grey 51, 51, 51 has a spread of 0, below 32, and counts as ink. Links need http or
// https, whereas pictures may have a relative address.
test.each([
  // what an article needs
  ['<p>一<b>二</b></p>', '<p>一<b>二</b></p>'],
  [
    '<span style="color: #ff0000; font-weight: bold">红</span>',
    '<span style="color: rgb(255, 0, 0); font-weight: bold">红</span>',
  ],
  ['<font color="red">红</font>', '<font style="color: red">红</font>'],
  ['<a href="https://a.cn/?b=1">链接</a>', '<a href="https://a.cn/?b=1">链接</a>'],
  ['<img src="static/test-image/1.png" width="80">', '<img src="static/test-image/1.png" width="80">'],
  ['<img src="blob:http://localhost/1">', '<img src="blob:http://localhost/1">'],
  // copied ink would vanish on a dark page
  ['<p style="color: rgb(51, 51, 51)">文</p>', '<p>文</p>'],
  // what runs
  ['文<script>alert(1)</script>', '文'],
  ['<img src="x" onerror="alert(1)">', '<img src="x">'],
  ['<svg onload="alert(1)"></svg><iframe src="https://a.cn"></iframe>', ''],
  ['<a href="javascript:alert(1)">链接</a>', '<a>链接</a>'],
  ['<a href=" java\nscript:alert(1)">链接</a>', '<a>链接</a>'],
  ['<img src="javascript:alert(1)">', '<img>'],
  // what leaves the app, or calls home
  ['<a href="/#/pages/mine/index" target="_top">链接</a>', '<a>链接</a>'],
  ['<p style="background: url(https://a.cn/seen)">文</p>', '<p>文</p>'],
  ['<form action="https://a.cn"><input name="password"></form>', ''],
  // what could cover the app
  ['<div style="position: fixed; inset: 0; z-index: 9999; margin: -900px; font-size: 900px">文</div>', '<div>文</div>'],
  ['<div class="van-overlay" id="app">文</div>', '<div>文</div>'],
  ['<style>body { display: none }</style>文', '文'],
])('%s', (outside, clean) => {
  expect(cleanHtml(outside)).toBe(clean)
})
