/** Training classes of the schools: finding them, the schools themselves, and what crew members ask for. */
import { creditProduct } from '../assistant/index.ts'
import { serviceProducts } from '../credit/creditServices.ts'
import { list, type Routes, refused, signedIn } from '../shared/server.ts'
import {
  categoriesBelow,
  classRecords,
  drawLogo,
  drawPicture,
  hotCategories,
  logoUrl,
  pictureUrlOf,
  reexaminations,
  schools,
  within,
} from './trainingClasses.ts'
import { trainingOrders } from './trainingOrders.ts'

/** The app writes times in several forms: "2027-03-05 9:5:3", "2027-3-5 9:7:9". */
const timeOf = (text: string) => new Date(text.replaceAll('-', '/')).getTime()

/**
 * What classes, re-examinations, serviceProducts and creditProduct have in common, enough for one
 * set of filters and one ordering.
 */
interface Product {
  id: number
  type_commodity_business: number
  name: string
  status: number
  school: { id?: number; name: string; province?: string }
  end_time: string
  /**
   * The id of a category; a product without it counts as 0, which no category has.
   */
  content?: number
  weight?: number
}

/** How each filter reads a product. An empty one is none. */
const filters: Record<string, (product: Product, wanted: string) => boolean> = {
  type_commodity_business: (product, wanted) => String(product.type_commodity_business) === wanted,
  status: ({ status }, wanted) => String(status) === wanted,
  id: ({ id }, wanted) => String(id) === wanted,
  search: ({ name, school }, wanted) => `${name} ${school.name}`.toLowerCase().includes(wanted.trim().toLowerCase()),
  school: ({ school }, wanted) => String(school.id) === wanted,
  school__name__icontains: ({ school }, wanted) => school.name.includes(wanted),
  school__province__icontains: ({ school }, wanted) => Boolean(school.province?.includes(wanted)),
  // Compared as times because the wanted text may lack leading zeros: as text, 2027-3-5 would sort
  // after 2027-12-1. A text that is no time gives NaN, and then nothing fits.
  end_time__gte: ({ end_time }, wanted) => timeOf(end_time) >= timeOf(wanted),
  end_time__year: ({ end_time }, wanted) => end_time.slice(0, 4) === wanted,
  // Two digits are compared, so March must be asked for as 03.
  end_time__month: ({ end_time }, wanted) => end_time.slice(5, 7) === wanted,
  // Takes in the categories below the wanted one, so a heading finds the classes of its single
  // categories.
  content: ({ content = 0 }, wanted) => within(wanted).includes(content),
}

function select<Row extends Product>(products: Row[], query: Record<string, string>): Row[] {
  // Filters with an empty value are dropped here, and query names outside the table, such as
  // ordering, are not looked at.
  const wanted = Object.entries(filters).filter(([name]) => query[name])
  return products.filter((product) => wanted.every(([name, fits]) => fits(product, query[name] ?? '')))
}

/** "-weight,end_time": the heaviest first, among equals the earliest. */
function order<Row extends Product>(products: Row[], ordering = ''): Row[] {
  const keys = ordering.split(',').filter(Boolean)
  return products.toSorted((a, b) => {
    for (const key of keys) {
      const name = key.replace('-', '') as keyof Product
      // For a falling key the two sides change places: with -weight, 90 against 80 becomes first =
      // 80 and second = 90, which gives -1 and keeps 90 in front. A missing value counts as 0.
      const [first, second] = key.startsWith('-') ? [b[name] ?? 0, a[name] ?? 0] : [a[name] ?? 0, b[name] ?? 0]
      if (first !== second) return first > second ? 1 : -1
    }
    // Equal in every key: the sort is stable, so these stay in the order they came in.
    return 0
  })
}

/**
 * query comes last in the spread, so a caller can override either default. Full classes stay in,
 * as nothing here asks for left_quota.
 */
const openClasses = (query: Record<string, string> = {}) =>
  select(classRecords(), { status: '1', end_time__gte: new Date().toLocaleString('sv-SE'), ...query })

/** Every month up to the last class, those without one in between too. */
function monthsOf(search: string) {
  const counts = new Map<string, number>()
  const found = openClasses({ search }).map(({ end_time }) => end_time.slice(0, 7))
  // The texts are year-month, so the last in text order is the last in time. With no class found
  // it is '', which every month exceeds, and the result is empty.
  const last = found.toSorted().at(-1) ?? ''
  const now = new Date()
  for (let ahead = 0; ; ahead++) {
    // Day 1 keeps a 31st from spilling over into a further month, and a month number past 11 rolls
    // on into the next year.
    const month = new Date(now.getFullYear(), now.getMonth() + ahead, 1).toLocaleDateString('sv-SE').slice(0, 7)
    if (month > last) break
    // With classes in January and March, asked in January, February is entered with 0.
    counts.set(month, found.filter((other) => other === month).length)
  }
  return [...counts].map(([date, count]) => ({ date, count }))
}

/**
 * classCount leaves out classes that are withdrawn or have begun, so it can be lower than the
 * number of the school's classes.
 */
const schoolRecord = (school: (typeof schools)[number], origin: string) => ({
  id: school.id,
  name: school.name,
  logo: origin + logoUrl(school.id),
  imgData: origin + pictureUrlOf(school.id),
  addressDetail: school.address_detail,
  introduction: school.introduction,
  classCount: openClasses({ school: String(school.id) }).length,
})

const findSchool = (id = '') => schools.find((school) => String(school.id) === id)

const routes = (): Routes => ({
  'GET /services/api/commodity_business/': ({ query, origin }) => {
    // Without an ordering this is the order of the answer.
    const products: Product[] = [...classRecords(origin), ...reexaminations, ...serviceProducts, creditProduct]
    const found = order(select(products, query), query.ordering)
    return list(found, query)
  },
  'GET /services/api/knowledge_content/': ({ query }) =>
    list(query.is_hot ? hotCategories : categoriesBelow(query.name ?? '')),
  'GET /services/api/school/': ({ query }) => {
    const found = schools.filter(({ province }) => !query.province || province === query.province)
    // The hot ones are simply the first four in the order of schools.
    return list((query.is_hot ? found.slice(0, 4) : found).map(({ id, name }) => ({ id, name })))
  },
  'POST /services/api/get_train_statistics/': ({ body }) => ({ code: 0, data: monthsOf(String(body.search ?? '')) }),

  'GET /revarad-api/sign/getProvinceList': () => ({
    code: 200,
    data: [...new Set(schools.map(({ province }) => province))].map((province) => ({ province })),
  }),
  'POST /revarad-api/sign/getSchoolByProvinceList': ({ body, origin }) => {
    // A missing province finds no school here, whereas the plain school list takes it as no
    // filter.
    const rows = schools.filter(({ province }) => province === body.province)
    return { code: 200, total: rows.length, rows: rows.map((school) => schoolRecord(school, origin)) }
  },
  'GET /revarad-api/sign/getSchoolInfo/:id': ({ params, origin }) => {
    const school = findSchool(params.id)
    return school ? { code: 200, data: schoolRecord(school, origin) } : refused('学校不存在')
  },
  'GET /image-host/schools/:id/logo': ({ params }) => {
    const school = findSchool(params.id)
    return school && drawLogo(school)
  },
  'GET /image-host/schools/:id/picture': ({ params }) => {
    const school = findSchool(params.id)
    return school && drawPicture(school)
  },
  'POST /legacy-host/zeblun/get_display_school/': ({ origin }) => ({
    data: schools.map(({ id, name }) => ({
      name,
      logo: origin + logoUrl(id),
      cb_school: openClasses({ school: String(id) }).map((value) => ({ name: value.name })),
    })),
  }),

  'POST /revarad-api/sign/addSignupEmployment': signedIn(({ body }) =>
    body.name && body.contactTel && body.identityNumber ? { code: 200, msg: '提交成功' } : refused('请填写完整信息'),
  ),
  'POST /revarad-api/sign/addRecommendedEmployment': signedIn(({ body }) =>
    body.phone ? { code: 200, msg: '提交成功' } : refused('请填写电话'),
  ),
})

export const training = (): Routes[] => [routes(), trainingOrders()]
