import { expect, test, vi } from 'vitest'
import { openStorage, setStorage } from '@/platform/storage'
import { type CommunityUserData, getCommunityProfile, saveCommunityProfile } from './api'
import { changeCommunityProfile } from './communityProfile'

vi.mock('./api')
vi.mock('@/platform/toast')

test('a new name neither undoes a new picture that is on its way, nor one whose answer got lost', async () => {
  await openStorage('community-profile')
  setStorage('token', 'T')
  let kept: CommunityUserData = { id: 1, name: '水手', userName: '138', headUrl: '', brief: '' }
  vi.mocked(getCommunityProfile).mockImplementation(async () => ({ data: kept }))
  let arrives = true
  // the first ones are the slowest
  let delay = 60
  vi.mocked(saveCommunityProfile).mockImplementation(async (sent) => {
    delay /= 2
    await new Promise((resolve) => setTimeout(resolve, delay))
    kept = sent
    if (!arrives) throw new Error('no reply')
    return { code: 200 }
  })
  await Promise.all([changeCommunityProfile({ headUrl: 'a.png' }), changeCommunityProfile({ name: '大副' })])
  expect(kept).toMatchObject({ headUrl: 'a.png', name: '大副' })
  arrives = false
  await changeCommunityProfile({ headUrl: 'b.png' })
  arrives = true
  await changeCommunityProfile({ name: '船长' })
  expect(kept).toMatchObject({ headUrl: 'b.png', name: '船长' })
})
