/** The two forms for a ship: opened from the hub, and from the choice of a ship for a post. */
import { jobDictionary } from '@/common/jobDictionary'
import { leaveAfter, succeed } from '@/common/submitOnce'
import type { FormRow } from '@/components/form/rows'
import { goBack, redirectPage, returnTo } from '@/platform/pageStack'
import { routes } from './routes'
import type { FleetRecord } from './types'

/**
 * The type below and shipValues both take their keys from this list. Without `as const` the names
 * would widen to string, and ShipValues would accept any key.
 */
const shipFields = ['name', 'shipType', 'shipRoute', 'tonnage', 'mali', 'buildDate'] as const
export type ShipValues = Record<(typeof shipFields)[number], string>

export const emptyShip: ShipValues = { name: '', shipType: '', shipRoute: '', tonnage: '', mali: '', buildDate: '' }

/**
 * Only null and undefined become an empty text, so a tonnage of 0 stays '0' and 54600 becomes
 * '54600'. The id and the crew counts are dropped.
 */
export const shipValues = (ship: FleetRecord) =>
  Object.fromEntries(shipFields.map((field) => [field, String(ship[field] ?? '')])) as ShipValues

const toPicker = () => redirectPage(routes.shipPicker)

/**
 * From the hub, going back leaves one page while saving returns to the hub itself. From the
 * picker, both lead to the picker again.
 */
export const shipForms = {
  hub: {
    /** Ships under construction look for their crew, too */
    yearsAhead: 2,
    back: () => goBack(),
    saved: (known: boolean) => succeed(known ? '更新成功' : '提交成功', 1500, () => returnTo(routes.hub)),
    /** The hub's changes carry the name twice */
    extra: ({ name }: ShipValues) => ({ shipName: name }),
  },
  picker: { yearsAhead: 0, back: toPicker, saved: () => leaveAfter(0, toPicker), extra: () => ({}) },
}
export type ShipFormKind = keyof typeof shipForms

const OLDEST = 60

/**
 * The year is read anew on each call unless the caller passes one, which then fixes both the range
 * and the placeholder.
 */
export function shipRows(yearsAhead: number, thisYear = new Date().getFullYear()): FormRow<ShipValues>[] {
  // In 2026 the hub's form offers 1966 to 2028, the picker's 1966 to 2026.
  const years = { kind: 'year', min: String(thisYear - OLDEST), max: String(thisYear + yearsAhead) } as const
  return [
    { field: 'name', label: '船名', need: '请输入船名' },
    {
      field: 'shipType',
      label: '船型',
      kind: 'picker',
      question: { options: jobDictionary[1].content },
      placeholder: '请选择',
      need: '请选择船型',
    },
    {
      field: 'shipRoute',
      label: '航区',
      kind: 'picker',
      question: { options: jobDictionary[2].content },
      placeholder: '请选择',
      need: '请选择航区',
    },
    { field: 'tonnage', label: '吨位（吨）', kind: 'number', max: 8, placeholder: '请输入吨位', need: '请输入吨位' },
    { field: 'mali', label: '马力（KW）', kind: 'number', max: 8, placeholder: '请输入马力', need: '请输入马力' },
    {
      field: 'buildDate',
      label: '建造时间',
      kind: 'picker',
      question: years,
      placeholder: String(thisYear),
      need: '请选择建造时间',
    },
  ]
}
