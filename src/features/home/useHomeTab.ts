import { reactive } from 'vue'
import { accepted } from '@/common/ajax'
import { readForForm, useKnown } from '@/common/known'
import { readList } from '@/common/listReply'
import { checkNetwork } from '@/common/network'
import { paperStorage } from '@/common/paperStorage'
import { findBooks, getBroadcasts } from '@/common/publicApi'
import { readRecord } from '@/common/recordStorage'
import { refreshUser, userId } from '@/common/session'
import { getIsCompany, getUserProfile } from '@/common/userApi'
import type { TrainingClass } from '@/components/training-class/TrainingClass.vue'
import { trainingClassOf } from '@/components/training-class/trainingClass'
import { clearAllBanks, getSelectedBank, questionIds, wipeOncePerInstall } from '@/features/banks'
import { routes as classes } from '@/features/classes/routes'
import { closeSplash } from '@/platform/device'
import { onPage, onVisit } from '@/platform/page'
import { setStorage } from '@/platform/storage'
import { $store } from '@/store'
import * as api from './api'
import { type HomeBank, highFrequency, homeBank } from './homeBank'

/** Reads everything from the phone, and leaves the key that the practice pages expect. */
function readBank(): HomeBank {
  const selected = getSelectedBank()
  const loaded = $store.currentBankExtra
  const id = selected?.title ? selected.contentsId : undefined
  const bank = id
    ? homeBank(selected, loaded, readRecord(new paperStorage(id)), questionIds(id))
    : homeBank(selected, loaded, {})
  if (loaded) setStorage('highId', highFrequency(bank, loaded))
  return bank
}

/** What stands on the screen stays where this fails; the user has asked for nothing. */
const refresh = (work: () => Promise<void>) => work().catch((error) => console.log('home tab', error))

/** The state of the home tab, and what the app expects of the first page after a start or a sign-in. */
export function useHomeTab() {
  if (!getSelectedBank()?.title) wipeOncePerInstall(clearAllBanks)

  const guest = userId() === ''
  // a reply without a profile changes nothing
  async function readStudentNumber(known = '') {
    const [profile] = readList(await getUserProfile<{ student_no: string | null }>('student_no')).rows
    return profile ? (profile.student_no ?? '') : known
  }
  const studentNumber = useKnown<string>(readStudentNumber, { start: guest ? 'call' : undefined })
  /** Whoever has none is sent to the form, unless it is on its way from there. */
  async function findStudentNumber() {
    const known = await studentNumber.settled()
    return known === '' ? readForForm(classes.student, () => readStudentNumber()) : known
  }
  const home = reactive({
    bank: homeBank(undefined, undefined, {}),
    isOnline: false,
    studentNumber: findStudentNumber,
    /** Empty while nothing is broadcast */
    liveUrl: '',
    /** Missing until the first answer: room is kept for them */
    signUpList: (guest ? [] : undefined) as TrainingClass[] | undefined,
    ShoppingList: (guest ? [] : undefined) as api.Good[] | undefined,
  })

  async function findBroadcast() {
    const { code, rows = [] } = await getBroadcasts()
    if (code === 200) home.liveUrl = rows.find(({ isLive }) => isLive === 1)?.linkUrl ?? ''
  }

  async function getShopGoods() {
    home.ShoppingList = accepted(await api.getGoods()).rows ?? []
  }

  async function getTrainingClasses() {
    const { results } = await api.getTrainingClasses()
    if (results) home.signUpList = results.slice(0, 2).map(trainingClassOf)
  }

  async function checkCompany() {
    const { data } = await getIsCompany()
    if (data) setStorage('userIsCompany', data.is_company)
  }

  let bookOf: string | undefined

  /** Once for each bank that is selected: the pages behind the key would show another bank's book. */
  async function findBook() {
    const { contentsId, rank, bookSubject } = home.bank
    if (!contentsId || contentsId === bookOf) return
    const [book] = accepted(await findBooks(rank, bookSubject)).results ?? []
    bookOf = contentsId
    if (book && contentsId === home.bank.contentsId) setStorage('book_Id', book.id)
  }

  // also after registering, or synchronising the bank, that was left before its end
  onVisit(() => {
    home.bank = readBank()
  })

  onVisit(async () => {
    home.isOnline = await checkNetwork()
    refresh(findBroadcast)
    if (home.isOnline) refresh(findBook)
    if (userId() === '') return
    refresh(refreshUser)
    refresh(getShopGoods).then(() => {
      home.ShoppingList ??= []
    })
    refresh(getTrainingClasses).then(() => {
      home.signUpList ??= []
    })
  })

  onPage('ready', async () => {
    await checkNetwork()
    setTimeout(closeSplash, 500)
    if (userId() !== '') refresh(checkCompany)
  })

  return home
}

export type Home = ReturnType<typeof useHomeTab>
