/** The three pages on which a company fills in a post, and what differs between them. */
import { type ApiResponse, accepted } from '@/common/ajax'
import { jobDictionary } from '@/common/jobDictionary'
import { sentFrom } from '@/common/submitOnce'
import type { FormRow } from '@/components/form/rows'
import { goBack, openPage, redirectPage } from '@/platform/pageStack'
import { getOwnPost, getShip } from './api'
import { changedPost, newPost, type PostValues } from './jobPost'
import { returnToHub, routes, shipSent } from './routes'
import type { FleetRecord, JobRecord } from './types'

/** What a form is about: a ship, and the post where that is published already. */
export interface Subject {
  ship: FleetRecord
  post?: JobRecord
}

interface PostForm {
  load: (id: string) => Promise<ApiResponse<{ data?: Subject }>>
  /** Where what it is about is no more */
  none: string
  request: (values: PostValues, subject: Subject, id?: string) => object
  /** Where the ship can still be changed */
  pickShip?: () => unknown
  back: (id?: string) => unknown
  success: string
}

async function loadShip(id: string): Promise<ApiResponse<{ data?: Subject }>> {
  await shipSent()
  const { data: ship } = accepted(await getShip(id))
  return { data: ship && { ship } }
}

/** It is sent whole, with whether it is open, which its page may just have changed. */
async function loadPost(id: string): Promise<ApiResponse<{ data?: Subject }>> {
  await sentFrom(routes.ownPost)
  const { data: post } = accepted(await getOwnPost(id))
  if (!post) return {}
  const { fleetId, fleetName = '', shipType, shipRoute, tonnage, mali, buildDate } = post
  // only the ship itself knows its crew in figures; the form does without them
  const known = await getShip(fleetId).catch((error) => console.error('ship of a post', error))
  const ship = { ...known?.data, id: fleetId, name: fleetName, shipType, shipRoute, tonnage, mali, buildDate }
  return { data: { post, ship } }
}

export type PostFormKind = 'new' | 'newForShip' | 'change'

export const postForms: Record<PostFormKind, PostForm> = {
  /** For the ship chosen in the picker, or for none yet */
  new: {
    load: loadShip,
    none: '该船舶不存在',
    request: (values, { ship }) => ({ ...newPost(values, ship), fleetId: ship.id, fleetName: ship.name }),
    pickShip: () => redirectPage(routes.shipPicker),
    back: (id) => (id ? returnToHub() : goBack()),
    success: '发布成功',
  },
  /** For the ship from whose row it was opened */
  newForShip: {
    load: loadShip,
    none: '该船舶不存在',
    request: (values, { ship }, id) => ({ ...newPost(values, ship), fleetId: id, name: ship.name }),
    pickShip: () => openPage(routes.shipPicker),
    back: () => goBack(),
    success: '发布成功',
  },
  change: {
    load: loadPost,
    none: '该职位不存在',
    request: (values, { post }, id) => ({ ...changedPost(values, post as JobRecord), id }),
    back: () => goBack(),
    success: '修改成功',
  },
}

const isMissing = (end: string | number) => String(end).trim() === ''
function salaryGap({ salaryType, salaryStart, salaryEnd }: PostValues): string | false {
  if (!salaryType) return false
  return isMissing(salaryStart) ? '请输入开始薪资' : isMissing(salaryEnd) && '请输入结束薪资'
}

/** A published post is changed without checks, and keeps its position. */
export function postRows(kind: PostFormKind, hasShip: boolean): FormRow<PostValues>[] {
  const isNew = kind !== 'change'
  const rows: FormRow<PostValues>[] = [
    {
      field: 'job',
      label: '岗位',
      kind: 'picker',
      question: { options: jobDictionary[0].content },
      placeholder: '请选择',
      need: isNew ? '请选择职位' : undefined,
      disabled: !isNew,
    },
    { field: 'salaryType', label: '薪资', check: isNew ? salaryGap : undefined },
    {
      field: 'shipLevel',
      label: '证书',
      kind: 'picker',
      question: { options: jobDictionary[5].content },
      placeholder: '请选择',
      need: isNew ? '请选择证书' : undefined,
    },
    { field: 'aboardAddress', label: '上船时间+上船地点', placeholder: '请输入', head: '' },
    { field: 'other', label: '岗位备注描述', kind: 'textarea', placeholder: '请输入' },
  ]
  return hasShip ? rows : [{ field: 'fleetId', label: '船队', need: '请选择船队' }, ...rows]
}
