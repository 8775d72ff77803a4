/** Goods that a ship's slop chest might hold, to fill a list by. Nobody can buy them. */
interface Good {
  name: string
  price: number
  oldPrice: string
  description: string
  sellCount: number
  img: string
}

/**
 * A row's position and a good's place in it feed the sales figure below, so moving either changes
 * what is shown.
 */
const shelves: [category: string, ...goods: [name: string, price: number][]][] = [
  ['工作服', ['连体工作服', 168], ['反光背心', 25]],
  ['劳保鞋', ['防砸安全鞋', 219], ['防滑雨靴', 89]],
  ['手套', ['防割手套', 18.5], ['焊工手套', 32], ['棉纱手套', 3.5]],
  ['安全帽', ['V型安全帽', 45], ['下颏带', 6]],
  ['护目用品', ['防冲击护目镜', 28], ['焊接面罩', 75]],
  ['听力防护', ['隔音耳罩', 69], ['泡沫耳塞', 1.5]],
  ['雨具', ['分体雨衣', 99], ['连帽雨披', 35]],
  ['保暖用品', ['防寒工作服', 299], ['羊毛帽', 39], ['保暖袜', 15]],
  ['洗漱用品', ['洗漱包', 29], ['速干毛巾', 22]],
  ['床上用品', ['单人床单', 49], ['乳胶枕', 129]],
  ['收纳', ['防水行李袋', 159], ['证件夹', 26]],
  ['照明', ['防爆手电', 138], ['头灯', 88]],
  ['文具', ['航海日志本', 12], ['耐水记号笔', 5], ['平行尺', 58]],
  ['书籍', ['船员英语手册', 36], ['值班要点', 28]],
  ['茶饮', ['茉莉花茶', 38], ['速溶咖啡', 45]],
  ['零食', ['什锦坚果', 59], ['牛肉干', 68]],
  ['调味品', ['豆瓣酱', 13.8], ['榨菜', 2.5]],
  ['娱乐', ['象棋', 35], ['扑克牌', 6], ['口琴', 78]],
]

/**
 * The sales figure is worked out from the two positions, so it is the same on every run and stays
 * within 20 to 99. For 焊接面罩, shelf 4 and place 1, 4 * 17 + 31 = 99, which leaves 19 after % 80 and
 * gives 39.
 */
export const sampleGoods = shelves.map(([name, ...goods], shelf) => ({
  name,
  foods: goods.map(
    ([good, price], at): Good => ({
      name: good,
      price,
      oldPrice: '',
      description: '船上常备',
      sellCount: 20 + ((shelf * 17 + at * 31) % 80),
      img: '/static/images/logo.png',
    }),
  ),
}))
