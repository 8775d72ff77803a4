/** Barges that serve ships at anchor, by region. */
import type { Routes } from '../shared/server.ts'

/**
 * Serves a fixed table of barges: one route gives the regions, the other the rows that match a
 * region and a search text. Both answer without a signed-in user.
 */
type Barge = [region: string, serviceProject: string, contactName: string, contactTel: string]
/** Nobody has a number that begins with 12. */
const barges: Barge[] = [
  ['青岛', '锚地供油、供水、船员接送', '孙师傅', '12000002101'],
  ['青岛', '备件运送、垃圾接收', '前湾驳运', '12000002102'],
  ['舟山', '保税油加注、淡水供应', '海润供油', '12000002103'],
  ['舟山', '虾峙门外锚地船员换班', '', '12000002104'],
  ['舟山', '洗舱水接收、油污水接收', '刘船长', '12000002105'],
  ['宁波', '北仑锚地物料、伙食配送', '明州物料', '12000002106'],
  ['上海', '洋山锚地接送、引航艇', '周师傅', '12000002107'],
  ['上海', '长江口锚地供水、备件运送', '', '12000002108'],
  ['广州', '桂山锚地供油、船员换班', '珠帆驳船', '12000002109'],
  ['广州', '南沙过驳、水上装卸', '陈先生', '12000002110'],
  ['厦门', '锚地交通艇、物料配送', '嵩屿交通', '12000002111'],
  ['天津', '大沽口锚地接送、垃圾接收', '韩师傅', '12000002112'],
]
/**
 * A set keeps the order of first appearance, so the regions follow the table.
 */
const regions = [...new Set(barges.map(([region]) => region))]

export const bargeRoutes = (): Routes => ({
  'GET /revarad-api/barge/getRegionList': () => ({ code: 200, data: regions.map((region) => ({ region })) }),
  'POST /revarad-api/barge/getBargeList': ({ body: { searchValue = '', region = '' } }) => {
    // Numbered before filtering, so a barge keeps its number whatever is searched for; inserting a
    // row in the middle shifts the later ones.
    const rows = barges.map(([place, serviceProject, contactName, contactTel], at) => {
      return { id: at + 1, region: place, serviceProject, contactName, contactTel }
    })
    // The region must match exactly, the text may occur anywhere in region, service or contact.
    // Empty values match every row, and telephone numbers are not searched.
    const isWanted = (row: (typeof rows)[number]) =>
      (!region || row.region === region) &&
      `${row.region} ${row.serviceProject} ${row.contactName}`.includes(String(searchValue).trim())
    return { code: 200, data: rows.filter(isWanted) }
  },
})
