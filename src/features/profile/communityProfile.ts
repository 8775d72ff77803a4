/** The user as the community sees them: one record for all screens, so that a change shows everywhere at once. */
import { reactive } from 'vue'
import { attempt } from '@/common/ajax'
import { turns } from '@/common/inTurn'
import { getStorage, setStorage } from '@/platform/storage'
import * as api from './api'

const nobody: api.CommunityUserData = { id: 0, name: '', userName: '', headUrl: '', brief: '' }

export const communityProfile = reactive({ ...nobody })

/** Whose page it is shows at once at the next start, also without a network. */
function keep() {
  const { name, headUrl } = communityProfile
  setStorage('communityProfile', { name, headUrl })
}

/** The session that the record belongs to */
let owner = ''
/** Counts the changes: a reply from before the latest one is no longer true */
let changed = 0

/** Asks for the record anew. Another session's is gone at once. */
export async function loadCommunityProfile(): Promise<void> {
  const token = getStorage<string>('token')
  if (token !== owner) {
    Object.assign(communityProfile, nobody, token && getStorage('communityProfile'))
    changed += 1
  }
  owner = token
  const before = changed
  if (!token) return
  const { data } = await api.getCommunityProfile()
  if (data && before === changed) {
    Object.assign(communityProfile, data, { headUrl: data.headUrl ?? '', brief: data.brief ?? '' })
    keep()
  }
}

/** The whole record is sent: a new name must go with the new picture that is still on its way. */
const inTurn = turns()

/** Saves the changes; all else goes back as it came. False once the user has been told why it didn't work. */
export const changeCommunityProfile = (changes: Partial<api.CommunityUserData>): Promise<boolean> =>
  inTurn(async () => {
    if (!communityProfile.id) await loadCommunityProfile()
    const saved = await attempt(api.saveCommunityProfile({ ...communityProfile, ...changes }))
    changed += 1
    // it may have arrived all the same: the next one asks first
    Object.assign(communityProfile, saved ? changes : { id: 0 })
    if (saved) keep()
    return Boolean(saved)
  })
