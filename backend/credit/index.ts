/** The crew credit system: proving who one is, signing for it, and being found by companies. */
import { randomUUID } from 'node:crypto'
import { positionsOf } from '../recruitment/positions.ts'
import { type CrewRecord, crewRecordOf, crews, withDays } from '../resume/crewRecords.ts'
import { saveWish } from '../resume/index.ts'
import { type Account, accountWith } from '../shared/accounts.ts'
import { pdf } from '../shared/pdf.ts'
import { type Call, Content, list, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { companyReturns } from './companyReturns.ts'
import { creditOf, creditStatus, creditTags, isUploaded, isVerified, mayRead } from './creditRecords.ts'
import { verifySampleCrew } from './creditSamples.ts'
import { creditServices } from './creditServices.ts'

/**
 * Builds the routes by which a crew member completes a credit record and others look into it, and
 * returns them together with those for companies and services. Callers write to their own record,
 * while reading somebody's letter, header, summary, service or certificates first passes the
 * mayRead check. The wish search works differently: it shows any signed-in caller the members who
 * are verified and have published a resume. A resume file takes two calls, one that writes it into
 * a shared map and one that fetches it by name.
 */
const isPicture = (text: unknown): text is string =>
  typeof text === 'string' && text.length < 2_000_000 && text.startsWith('data:image/png;base64,iVBORw0KGgo')
/**
 * This locale writes year, month and day in that order with leading zeros, so dates can be
 * compared as plain text, as headerOf does.
 */
const today = () => new Date().toLocaleDateString('sv-SE')

/**
 * One reply serves both for an owner who doesn't exist and for one the caller may not read, so the
 * answer doesn't tell which it was.
 */
const notYours = refused('仅船员本人和查看已发布简历的企业可以查看')

/** Reads no picture: gives the holder's own data, of both sides, as it isn't told which one was sent. */
function readCard(account: Account) {
  const { name, cardNo, nation } = crewRecordOf(account).resume ?? {}
  // Adding 1000 makes sure of at least three trailing digits: id 7 gives 1007, of which 7 and 007
  // go into the number, for 9 + 1 + 4 + 3 + 1 = 18 digits.
  const seed = String(1000 + account.id)
  return {
    name: name || (/^海员\d+$/.test(account.name) ? '王海宁' : account.name),
    number: cardNo || `330902199${seed.slice(-1)}0316${seed.slice(-3)}7`,
    nation: nation || '汉族',
    address: '浙江省舟山市普陀区沈家门街道海员新村',
    sex: '男',
    timelimit: '2019.05.20-2039.05.20',
  }
}

/**
 * Masks the positions from the first bound up to, but not including, the second. An eleven-digit
 * phone with 3 and 7 keeps its first three and last four digits, as does an 18-digit card number
 * with 3 and 14. A missing text gives an empty one.
 */
const hidden = (text: unknown, from: number, to: number) =>
  [...String(text ?? '')].map((sign, at) => (at >= from && at < to ? '*' : sign)).join('')

/** Whose records a call may read; nothing where they are none of the caller's business. */
function recordFor(reader: Account, userId: unknown): CrewRecord | undefined {
  const owner = accountWith(userId)
  return owner && mayRead(reader, owner) ? crewRecordOf(owner) : undefined
}
/**
 * Looks up by the resume's id, not the account's. Both sides are compared as text, since the id
 * may come from a query or from a body.
 */
const crewWithResume = (id: unknown) => crews().find(({ resume }) => String(resume.id) === String(id))

function headerOf(reader: Account, { account, resume, record }: ReturnType<typeof crews>[number]) {
  // Takes the last service row as the current one. A date after today gives 2 below, and leaving
  // today already gives 3. Without any service the text is empty, which sorts before every date
  // and so also gives 3.
  const leaves = String(record.service.at(-1)?.disembarkDate ?? '')
  return {
    id: resume.id,
    job_wanted: record.wishes.at(-1)?.job ?? '',
    name: resume.name,
    age: resume.age,
    ancestral: resume.ancestral,
    head_url: resume.headUrl ?? '',
    credit_tags: creditTags(account),
    is_on_boat: leaves > today() ? 2 : 3,
    phone: reader.company ? resume.phone : '',
  }
}

/** The job wishes of those whom the platform recommends: verified, and with a published resume. */
function findWishes(query: Call['query']) {
  const level = query.user_resume__level ?? ''
  const rows = crews().flatMap(({ account, resume, record }) => {
    const wish = record.wishes.at(-1)
    // An empty array adds nothing to the flatMap, so members without a wish, a published resume or
    // a complete credit record drop out here.
    if (!wish || !resume.open || !isVerified(account)) return []
    // An empty or missing filter accepts everything, and otherwise the value must match exactly.
    const fits = (field: unknown, wanted = '') => !wanted || field === wanted
    // resumes know one class where the filter has two grades of it
    const fitsLevel = fits(resume.level, level) || (resume.level === '甲类' && /^甲[一二]$/.test(level))
    const wanted =
      fits(wish.job, query.job) && fits(wish.shipType, query.ship_type) && fits(wish.routeArea, query.route_area)
    if (!wanted || !fitsLevel) return []
    // Only these fields and the level go out from the resume, so the phone and card number stay
    // behind.
    const { name, age, ancestral, headUrl } = resume
    return {
      id: wish.id,
      user: account.id,
      job: wish.job,
      aboard_info: wish.aboardInfo,
      ship_type: wish.shipType ?? '',
      route_area: wish.routeArea ?? '',
      tonnage: wish.tonnage ?? '',
      modification: new Date(wish.modified).toLocaleString('sv-SE'),
      user_resume_get: {
        name,
        age,
        ancestral,
        level: resume.level,
        head_url: headUrl ?? '',
        credit_tags: creditTags(account),
        credit_status: creditStatus(account),
        is_evaluation: record.assessments.some(({ scores }) => scores) ? 1 : 0,
      },
    }
  })
  rows.sort((a, b) => b.id - a.id)
  return list(rows, query, 10)
}

/**
 * The keys are bare file names, without the path that writeResume puts in front of them in its
 * reply.
 */
const documents = stored('resume documents', () => new Map<string, Content>())

/** The resume as companies file it, without the numbers by which its owner could be impersonated. */
function writeResume({ resume, wishes, service, certificates }: CrewRecord): string | undefined {
  if (!resume) return undefined
  // A resume may exist without any wish, so every use of this one below allows for undefined.
  const wish = wishes.at(-1)
  const lines = [
    `# ${resume.name}　${wish?.job ?? ''}`,
    `${resume.age ?? ''}岁　${resume.ancestral ?? ''}　${resume.education ?? ''}　${resume.school ?? ''}`,
    `证书等级：${resume.level ?? ''}　特证：${resume.haveCard || '无'}`,
    '',
    '# 求职意向',
    [wish?.shipType, wish?.routeArea, wish?.tonnage, wish?.aboardInfo].filter(Boolean).join('　') || '未填写',
    '',
    '# 服务资历',
    ...service
      .filter(({ aboardDate }) => aboardDate)
      .map((row) => `${row.aboardDate} 至 ${row.disembarkDate}　${row.job}　${row.shipName}（${row.shipType}）`),
    '',
    '# 持有证书',
    ...certificates.map((row) => `${row.name}　${row.certNo}　${row.issueTime} 至 ${row.expireTime}`),
  ]
  // Each call gets a name of its own, so a later version of a resume doesn't replace a file whose
  // path was already handed out.
  const name = `${randomUUID()}.pdf`
  documents.set(name, new Content('application/pdf', pdf(lines)))
  return `media/resumes/${name}`
}

export function credit(): Routes[] {
  // This has to run before any route answers. It passes over accounts that already have a credit
  // record, and creditOf creates an empty one even when it is only asked to read, so sample
  // members looked up earlier would stay unverified.
  verifySampleCrew()
  const routes: Routes = {
    'POST /services/api/get_card_ocr_result/': signedIn(({ account, body }) =>
      isUploaded(body.url) ? { code: 0, data: readCard(account) } : refused('图片地址无效，请重新上传'),
    ),
    // whoever checks the sea service looks it up there; the sample needs no password, and keeps none
    'POST /services/api/update_maritime_info/': signedIn(({ account, body }) => {
      if (!body.maritime_account || !body.maritime_password) return refused('请填写海事局登录账号和密码')
      // This account name can stand in for service rows in creditStatus, so a member without any
      // recorded service can still become verified.
      creditOf(account).portalAccount = String(body.maritime_account)
      return { code: 0, msg: '提交成功' }
    }),

    'GET /services/api/get_credit_revarad_info/': signedIn(({ account }) => {
      const { resume, wishes } = crewRecordOf(account)
      // Having no resume yet is not an error here: the reply is a success without data.
      if (!resume) return { code: 0 }
      const data = {
        name: resume.name,
        job: wishes.at(-1)?.job ?? resume.level_rank ?? '',
        address: resume.ancestral ?? '',
        tel: hidden(resume.phone || account.phone, 3, 7),
        card_no: hidden(resume.cardNo, 3, 14),
      }
      return { code: 0, data }
    }),
    'POST /services/api/add_user_job_wanted/': signedIn(({ account, body }) => {
      const reply = saveWish(account, body)
      // A success from saveWish carries the code 200, which becomes 0 like the other successes of
      // this kind of route. Refusals pass through unchanged.
      return reply.code === 200 ? { ...reply, code: 0 } : reply
    }),

    'GET /services/api/credit_commitment_letter_signature/': signedIn(({ account, query }) => {
      const owner = accountWith(query.user)
      if (!owner || !mayRead(account, owner)) return notYours
      const { letter } = creditOf(owner)
      // A letter not yet signed gives an empty list with a count of 0, not a refusal.
      const results = letter ? [{ user: owner.id, signature: letter.signature, sign_date: letter.date }] : []
      return { count: results.length, results }
    }),
    'POST /services/api/submit_credit_signature/': signedIn(({ account, body }) => {
      const own = creditOf(account)
      // A letter is signed once: this check comes first, so neither the signature nor its date can
      // be replaced later.
      if (own.letter) return refused('您已签署信用承诺书')
      if (!isPicture(body.signature)) return refused('签名图片无效，请重新签署')
      // The variable refers to the account's own credit object, so this assignment is what stores
      // the letter.
      own.letter = { signature: body.signature, date: today() }
      return { code: 0, data: { sign_date: own.letter.date } }
    }),

    'GET /services/api/job_content/': ({ query }) => positionsOf(query.name ?? ''),
    'GET /services/api/job_wanted/': signedIn(({ query }) => findWishes(query)),

    'GET /services/api/user_resume/': signedIn(({ account, query }) => {
      const crew = crewWithResume(query.id)
      if (!crew || !mayRead(account, crew.account)) return notYours
      return { count: 1, results: [headerOf(account, crew)] }
    }),
    'POST /services/api/get_credit_revarad_summary/': signedIn(({ account, body }) => {
      const crew = crewWithResume(body.id)
      if (!crew || !mayRead(account, crew.account)) return notYours
      const credit_evaluation = isVerified(crew.account)
        ? '身份、证书和海上资历均已核对。历任船东反馈履约良好，无中途离船和合同纠纷记录。'
        : '信用档案尚未完善，待身份、资历和承诺书齐全后给出评价。'
      const sign_date = creditOf(crew.account).letter?.date ?? null
      return { code: 0, data: { results: [{ user: crew.account.id, credit_evaluation, sign_date }] } }
    }),
    'GET /revarad-api/resume/getUserQualificationList/:user': signedIn(({ account, params }) => {
      const record = recordFor(account, params.user)
      return record ? { code: 200, data: record.service.map(withDays) } : notYours
    }),
    'GET /revarad-api/resume/getUserCertremindList/:user': signedIn(({ account, params }) => {
      const record = recordFor(account, params.user)
      return record ? { code: 200, data: record.certificates } : notYours
    }),
    'POST /image-host/zeblun/generate_resume_pdf_new/': signedIn(({ account, body }) => {
      const record = recordFor(account, body.user_id)
      // Two cases end in the same refusal: records the caller may not read, and an owner who has
      // no resume to write.
      const path = record && writeResume(record)
      return path ? { code: 0, path } : notYours
    }),
    'GET /image-host/media/resumes/:name': ({ params: { name = '' } }) => documents.get(name),
  }
  return [routes, companyReturns(), creditServices()]
}
