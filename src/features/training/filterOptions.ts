export const PROVINCES = [
  '山东省',
  '上海市',
  '北京市',
  '天津市',
  '江苏省',
  '浙江省',
  '福建省',
  '广东省',
  '海南省',
  '湖北省',
  '安徽省',
  '河北省',
  '河南省',
  '重庆市',
  '湖南省',
  '江西省',
  '四川省',
  '吉林省',
  '辽宁省',
  '黑龙江省',
]

/** The columns of the category panel; the hot ones carry a mark. */
export const ALL = '全部分类'
export const columns = [ALL, '新人入门', '职务晋升', '证书初培', '航区扩大', '证书更新', '游艇驾驶员', '考前强化']
export const hotColumns = ['新人入门', '证书更新']
