/** By what the list of visited companies can be narrowed. The first entry of each list stands for no filter. */
export const filters = [
  {
    key: 'province__icontains',
    prompt: '地区省份',
    options:
      '山东省 上海市 北京市 天津市 江苏省 浙江省 福建省 广东省 海南省 湖北省 安徽省 河北省 河南省 重庆市 湖南省 江西省 四川省 吉林省 辽宁省 黑龙江省'.split(
        ' ',
      ),
  },
  {
    key: 'nature__icontains',
    prompt: '企业性质',
    options: ['船东', '船东·船舶管理', '船东·船管·船员管理', '船舶管理', '船舶管理·船员管理', '船员管理', '劳务派遣'],
  },
  {
    key: 'ship_type__icontains',
    prompt: '船舶类型',
    options: ['远洋散货船队', '集装箱船队', '油船·化学品船', '油化·LNG·LPG船', '三用拖轮船队', '海洋工程船'],
  },
]
