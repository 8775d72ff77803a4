/** Run-time settings that the app asks for by title. */
import type { Routes } from './server.ts'

const contents: Record<string, string> = {
  CreditKefu: 'https://work.weixin.qq.com/kfid/sample-credit',
  ZhaoShengKeFu: 'https://work.weixin.qq.com/kfid/sample-training',
  MorvaneKeFu: 'https://work.weixin.qq.com/kfid/sample-classes',
  AppKeFu: 'https://work.weixin.qq.com/kfid/sample-app',
  JiuCuoKeFu: 'https://work.weixin.qq.com/kfid/sample-corrections',
  ShangChenKeFu: 'https://work.weixin.qq.com/kfid/sample-shop',
}

export const config = (): Routes => ({
  'GET /services/api/config/': ({ query }) => {
    // The title must match a key exactly, capitals included. An unknown or missing title is no
    // error: it gets count 0 and an empty list, whereas AppKeFu gets count 1 and a list of one.
    const content = contents[query.title ?? '']
    return content ? { count: 1, results: [{ title: query.title, content }] } : { count: 0, results: [] }
  },
})
