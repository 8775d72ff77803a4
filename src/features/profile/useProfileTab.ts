import { reactive } from 'vue'
import { refreshUser } from '@/common/session'
import { getPromoCode, getUserInfo } from '@/common/userApi'
import { systemInfo } from '@/platform/device'
import { onVisit } from '@/platform/page'
import { getStorage, setStorage } from '@/platform/storage'
import * as api from './api'
import { loadCommunityProfile } from './communityProfile'
import { useBalance } from './useBalance'

/** The figures of the profile tab. They stand until newer ones have come; a guest's stay as they are here. */
export function useProfileTab() {
  const tab = reactive({
    versionNum: systemInfo().appVersion,
    isGuest: getStorage('token') === '',
    kaoshiDate: '',
    userCode: '',
    /** Whose invitation code the user has redeemed */
    upUserId: '' as string | number,
    // a user is told that it is missing only once that is certain
    hasPassword: getStorage('token') !== '',
  })

  async function findPromoCode() {
    const { code, data } = await getPromoCode()
    if (code !== 200 || !data) return
    tab.userCode = data.code
    setStorage('inviteCode', data.code)
  }
  async function getParentUser() {
    const { code, data } = await api.getParentUser()
    if (code === 200) tab.upUserId = data?.upUserId || ''
  }
  async function checkPassword() {
    tab.hasPassword = (await getUserInfo()).data.hasPassword
  }

  onVisit(() => {
    tab.isGuest = getStorage('token') === ''
    tab.kaoshiDate = getStorage('kaoshiDate')
    const requests = getStorage('token')
      ? [loadCommunityProfile, refreshUser, findPromoCode, getParentUser, checkPassword]
      : [loadCommunityProfile]
    // each writes its own figure; what fails leaves the last known one
    for (const request of requests) request().catch((error) => console.log('profile tab', error))
  })

  function chooseExamDate(date: string) {
    tab.kaoshiDate = date
    setStorage('kaoshiDate', date)
  }
  return { tab, yue: useBalance(), chooseExamDate }
}
