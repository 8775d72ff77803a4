/** Run-time settings that the app asks for by title. */
import type { Routes } from './server.ts'

type Contents = Record<string, string | string[]>

const common: Contents = {
  /** Phone numbers */
  CreditKefu: ['12000000011', '12000000012'],
  ZhaoShengKeFu: 'https://work.weixin.qq.com/kfid/sample-training',
  MorvaneKeFu: 'https://work.weixin.qq.com/kfid/sample-classes',
  AppKeFu: 'https://work.weixin.qq.com/kfid/sample-app',
  JiuCuoKeFu: 'https://work.weixin.qq.com/kfid/sample-corrections',
  ShangChenKeFu: 'https://work.weixin.qq.com/kfid/sample-shop',
}

export function config(ofFeatures: Contents): Routes {
  // Spread last, so a feature's entry replaces a common one of the same title.
  const contents = { ...common, ...ofFeatures }
  return {
    'GET /services/api/config/': ({ query }) => {
      // Wrapping and flattening treats one text and a list alike: `CreditKefu` gives two results
      // under the same title, `AppKeFu` one, and a title without contents a count of 0.
      const results = [contents[query.title ?? ''] ?? []].flat().map((content) => ({ title: query.title, content }))
      return { count: results.length, results }
    },
  }
}
