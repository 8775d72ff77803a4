/** The user as the community sees them: one record for all screens, so that a change shows everywhere at once. */
import { reactive } from 'vue'
import { attempt } from '@/common/ajax'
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
let latest = 0

/** Asks for the record anew. Another session's is gone at once. */
export async function loadCommunityProfile(): Promise<void> {
  const token = getStorage<string>('token')
  if (token !== owner) Object.assign(communityProfile, nobody, token && getStorage('communityProfile'))
  owner = token
  latest += 1
  const turn = latest
  if (!token) return
  const { data } = await api.getCommunityProfile()
  if (data && turn === latest) {
    Object.assign(communityProfile, data, { headUrl: data.headUrl ?? '', brief: data.brief ?? '' })
    keep()
  }
}

/** Saves the changes; all else goes back as it came. False once the user has been told why it didn't work. */
export async function changeCommunityProfile(changes: Partial<api.CommunityUserData>): Promise<boolean> {
  if (!communityProfile.id) await loadCommunityProfile()
  const saved = await attempt(api.saveCommunityProfile({ ...communityProfile, ...changes }))
  if (!saved) return false
  // a reply from before the change is no longer true
  latest += 1
  Object.assign(communityProfile, changes)
  keep()
  return true
}
