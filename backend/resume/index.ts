/** The resume: its four parts, and its way to the companies. */
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { assessment } from './assessment.ts'
import { registeredCertificates } from './certificates.ts'
import {
  crewRecordOf,
  nextId,
  pickFields,
  type Resume,
  resumeFields,
  type SeaService,
  serviceFields,
  serviceResume,
  wishFields,
  withDays,
} from './crewRecords.ts'

// biome-ignore lint/suspicious/noExplicitAny: whatever the app sends; only known fields are taken
type Body = any

/**
 * These two objects are shared by all refusals of their kind, so whoever returns one must not
 * alter it.
 */
const noResume = refused('请先完善简历信息')
const noRecord = refused('记录不存在')
/**
 * Blank text counts as empty, but 0 and false do not.
 */
const isEmpty = (value: unknown) => value === undefined || value === null || String(value).trim() === ''

/**
 * An account has at most one resume. The first save must come without an id, and each later one
 * with the id of the stored resume; a missing id turns into NaN there and equals nothing.
 */
function saveResume(account: Account, { id, ...body }: Body) {
  const record = crewRecordOf(account)
  const fields = pickFields(resumeFields, body)
  if (!record.resume && !isEmpty(id)) return noRecord
  if (record.resume && record.resume.id !== Number(id)) return refused('您已有一份简历，请刷新后再修改')
  // The name is checked on the merged result: a form that leaves it out passes if one is stored,
  // while one that sends a blank name is refused.
  if (isEmpty({ ...record.resume, ...fields }.name)) return refused('请输入姓名')
  // A new resume starts unpublished. id, open and remark are not among resumeFields, so the form
  // cannot change them, and modified comes last so that it is set on every save. The stored object
  // is replaced here, not altered, so a reference taken earlier goes stale.
  record.resume = { ...(record.resume ?? { id: nextId(), open: 0, remark: '' }), ...fields, modified: Date.now() }
  return { code: 200, msg: '操作成功', data: { id: record.resume.id } }
}

/** Two forms save a job wish, each at an address of its own. */
export function saveWish(account: Account, { id, ...body }: Body) {
  const { resume, wishes } = crewRecordOf(account)
  if (!resume) return noResume
  const fields = { ...pickFields(wishFields, body), modified: Date.now() }
  if (isEmpty(id)) wishes.push({ id: nextId(), userResumeId: resume.id, ...fields })
  else {
    // Only the account's own wishes are searched, so an id from another account ends as an unknown
    // record.
    const known = wishes.find((wish) => wish.id === Number(id))
    if (!known) return noRecord
    Object.assign(known, fields)
  }
  return { code: 200, msg: '操作成功' }
}

function pictureList(text: unknown): unknown[] | undefined {
  try {
    const list = JSON.parse(String(text))
    // An empty list passes, as `every` holds for it, but an empty address in the list does not.
    // Callers have to check for themselves whether none is acceptable.
    return Array.isArray(list) && list.every((address) => typeof address === 'string' && address) ? list : undefined
  } catch {
    return undefined
  }
}

/** What is wrong with a record of sea service, if anything is. */
function whyRefused({ id, seamanBook, shipName, aboardDate, disembarkDate }: Partial<SeaService>): string | undefined {
  // The text '[]' is not empty, so it goes the way of the photos: fine for a record that has an
  // id, refused for a new one.
  if (!isEmpty(seamanBook)) {
    const pictures = pictureList(seamanBook)
    // photos can be taken away from a record until none is left; a new one has some
    return pictures && (id || pictures.length) ? undefined : '请上传服务簿照片'
  }
  if (isEmpty(shipName)) return '请输入船名'
  if (isEmpty(aboardDate)) return '请选择登船时间'
  if (isEmpty(disembarkDate)) return '请选择离船时间'
  // Compared as text, which follows the calendar as long as dates are written year first with
  // padded months and days: '2024-03-01' comes before '2024-11-02'. Leaving on the day of boarding
  // is accepted.
  return String(disembarkDate) < String(aboardDate) ? '离船时间不能早于登船时间' : undefined
}

function saveService(account: Account, { id, seamanBook, ...body }: Body) {
  const { resume, service } = crewRecordOf(account)
  if (!resume) return noResume
  const known = service.find((row) => row.id === Number(id))
  // No id means a new record; an id that the account does not have must not quietly create one.
  if (!known && !isEmpty(id)) return noRecord
  // Photos take precedence: when they are sent, typed fields in the same call are ignored.
  const fields = isEmpty(seamanBook) ? pickFields(serviceFields, body) : { seamanBook: String(seamanBook) }
  // The check sees the record as it would be after the change, so an edit may send only some
  // fields. It runs before anything is written, and a refused edit leaves the stored record as it
  // was.
  const why = whyRefused({ ...known, ...fields })
  if (why) return refused(why)
  if (known) Object.assign(known, fields)
  else service.push({ id: nextId(), userResumeId: resume.id, seamanBook: null, ...fields })
  return { code: 200, msg: '操作成功' }
}

/** A handler for the owner of the resume that the call names. */
const ownResume = (work: (resume: Resume, body: Body) => object | undefined) =>
  signedIn(({ account, body, params }) => {
    const { resume } = crewRecordOf(account)
    // The id in the address goes before one in the body, and it must be that of the signed-in
    // account's own resume.
    if (!resume || resume.id !== Number(params.id ?? body.id)) return noResume
    // A handler that returns nothing gets the usual success answer; one that returns an object,
    // such as the PUT below, decides the whole answer.
    return work(resume, body) ?? { code: 200, msg: '操作成功' }
  })

const routes = (): Routes => ({
  'GET /revarad-api/resume/getUserResumeInfo': signedIn(({ account }) => ({
    code: 200,
    data: crewRecordOf(account).resume,
  })),
  'POST /revarad-api/resume/addUserResumeInfo': signedIn(({ account, body }) => saveResume(account, body)),
  'GET /services/api/user_resume/:id/': signedIn(({ account, params }) => {
    const record = crewRecordOf(account)
    return record.resume?.id === Number(params.id) ? serviceResume(record) : noResume
  }),
  'PUT /services/api/user_resume/:id/': ownResume((own, body) => {
    Object.assign(own, pickFields(['level_rank'], body))
    return { id: own.id, level_rank: own.level_rank }
  }),
  'POST /revarad-api/resume/updResumeUpDown': ownResume((own, { open }) => {
    own.open = open ? 1 : 0
    return undefined
  }),
  'POST /revarad-api/resume/updateUserResumeInfo': signedIn(({ account, body }) => {
    const { resume: own } = crewRecordOf(account)
    if (!own) return noResume
    own.remark = String(body.remark ?? '')
    return { code: 200, msg: '操作成功' }
  }),

  'GET /revarad-api/resume/getJobWantedList': signedIn(({ account }) => ({
    code: 200,
    data: crewRecordOf(account).wishes,
  })),
  'GET /revarad-api/resume/getJobWantedInfo/:id': signedIn(({ account, params }) => {
    const data = crewRecordOf(account).wishes.find(({ id }) => id === Number(params.id))
    return data ? { code: 200, data } : noRecord
  }),
  'POST /revarad-api/resume/addUserJobWanted': signedIn(({ account, body }) => saveWish(account, body)),
  // companies see the wishes that were touched last at the top
  'POST /revarad-api/resume/updResumeTop': signedIn(({ account, body }) => {
    const wish = crewRecordOf(account).wishes.find(({ id }) => id === Number(body.id))
    if (!wish) return noRecord
    // Only the time changes, not the place in the list. Code that takes the last wish of the list
    // as the current one, such as serviceResume, still gets the same wish.
    wish.modified = Date.now()
    return { code: 200, msg: '置顶成功' }
  }),

  'GET /revarad-api/resume/getQualificationList': signedIn(({ account }) => ({
    code: 200,
    data: crewRecordOf(account).service.map(withDays),
  })),
  'POST /revarad-api/resume/addQualification': signedIn(({ account, body }) => saveService(account, body)),
  'DELETE /revarad-api/resume/delQualification/:id': signedIn(({ account, params }) => {
    const record = crewRecordOf(account)
    const left = record.service.filter(({ id }) => id !== Number(params.id))
    // Equal lengths mean that nothing was filtered out, hence that the id was not there.
    if (left.length === record.service.length) return noRecord
    record.service = left
    return { code: 200, msg: '删除成功' }
  }),

  'GET /revarad-api/accreditation/getPersonnelInfo/:number': ({ params: { number = '' } }) => {
    // A number without an entry is no error: the code stays 200 and data is null. What is found
    // travels as JSON text inside the answer.
    const found = registeredCertificates(number)
    return { code: 200, data: found ? { certificateContent: JSON.stringify(found) } : null }
  },
  'POST /revarad-api/accreditation/addCertremind': signedIn(({ account, body }) => {
    // The body has the form that registeredCertificates gives: lists of entries under the kind of
    // certificate. Training items carry a name of their own, and the others take their kind's. A
    // full register makes 2 + 1 + 5 + 1 + 1 = 10 rows. Values that are no lists are skipped.
    const rows = Object.entries(body as Record<string, unknown>).flatMap(([kind, entries]) =>
      (Array.isArray(entries) ? entries : []).map((entry) => ({
        name: String(entry.培训项目名称 ?? kind),
        certNo: String(entry.证书号码 ?? ''),
        issueTime: String(entry.签发日期 ?? ''),
        expireTime: String(entry.截止日期 ?? ''),
      })),
    )
    if (!rows.length) return refused('暂无证书信息')
    // The new rows replace the old list as a whole; refusing an empty set above keeps the old one
    // from being wiped.
    crewRecordOf(account).certificates = rows
    return { code: 200, msg: '操作成功' }
  }),
  'GET /revarad-api/resume/getCertremindList': signedIn(({ account }) => ({
    code: 200,
    data: crewRecordOf(account).certificates,
  })),
})

export const resume = (): Routes[] => [routes(), assessment()]
