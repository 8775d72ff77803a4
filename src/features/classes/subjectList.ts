/** The subjects that teachers teach, by department. The back end stores the texts as they stand here. */
const departments: Record<string, string[]> = {
  航海驾驶: ['船舶操纵与避碰', '航海学', '航海英语', '船舶结构与货运', '船舶管理（航海）'],
  轮机工程: ['主推进动力装置', '船舶辅机', '轮机英语', '船舶管理（轮机）', '船舶电气与自动化', '船舶动力装置'],
  合格证: ['培训合格证'],
  电子电气员: [
    '船舶电气（电子电气员）',
    '船舶机舱自动化',
    '信息技术与通信导航系统',
    '船舶管理（电子电气员）',
    '电子电气员英语',
  ],
  水手机工: ['值班水手业务', '值班技工业务', '电子技工业务'],
  GMDSS: ['GMDSS业务', 'GMDSS英语'],
  内河: ['内河'],
  未满500: ['船舶操纵与避碰-未满500', '航海学-未满500', '船舶结构与货运-未满500', '船舶管理-未满500'],
  未满750: [
    '船舶操纵与避碰-未满750',
    '航海学-未满750',
    '传播结构与货运-未满750',
    '船舶管理-未满750',
    '主推进动力装置-未满750',
    '船舶辅机-未满750',
    '船舶电气与自动化-未满750',
    '船舶动力装置-未满750',
  ],
}

/**
 * Value and label are the same text, so rewording a label also changes what is chosen and stored.
 */
const entry = (label: string) => ({ value: label, label })

/**
 * Makes a tree of two levels, such as 内河 with the single child 内河. Departments keep the order in
 * which they are written above, as none of their names is a plain whole number.
 */
export const subjectList = Object.entries(departments).map(([department, subjects]) => ({
  ...entry(department),
  children: subjects.map(entry),
}))
