/** The positions on board as companies look for them: departments, their groups, the positions themselves. */

const departments: Record<string, Record<string, string[]>> = {
  甲板部: {
    驾驶员: ['船长', '大副', '二副', '三副', '实习三副', '驾助'],
    水手: ['水手长', '木匠', '高级值班水手', '值班水手', 'G证水手', '新证水手', '二水', '实习水手'],
  },
  轮机部: {
    轮机员: ['轮机长', '大管轮', '二管轮', '三管轮', '实习三管', '轮助'],
    机工: ['机工长', '铜匠', '高级值班机工', '值班机工', '新证机工', '实习机工'],
  },
  电气员: { 电气: ['电机员', '电工'] },
  事务部: { 事务: ['大厨', '服务生/大台', '船医'] },
  海乘: { 邮轮: ['邮轮乘务员'] },
  其他: { 其他: ['四小证船员'] },
}
/**
 * Merging the groups of all departments under one record works only while group names differ
 * between departments: a repeated key would replace the earlier group's positions.
 */
const everything = Object.assign({ 不限: ['全部职务'] }, ...Object.values(departments))

let last = 0
/**
 * Children are built before their parent, as arguments are evaluated first, so the position 全部职务
 * gets 1 and its group 不限 gets 2. Reordering departments renumbers the nodes.
 */
const node = (name: string, children: object[] = []) => ({ id: ++last, name, parent1: null, children })
const tree = Object.entries({ 全部职务: everything as Record<string, string[]>, ...departments }).map(
  ([department, groups]) =>
    node(
      department,
      Object.entries(groups).map(([group, positions]) =>
        node(
          group,
          positions.map((position) => node(position)),
        ),
      ),
    ),
)

export function positionsOf(department: string) {
  // Only the exact name matches; an unknown department gives a count of 0 and an empty list.
  const results = tree.filter(({ name }) => name === department)
  return { count: results.length, results }
}
