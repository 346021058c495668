import type { Profile } from '~/packages/core/people/profilesData'
import { backendClient } from '~/packages/db/backendClient'
import { squarePicture } from './squarePicture'

export type ProfileWords = Pick<Profile, 'display_name' | 'job_title' | 'phone'>

const bucket = backendClient.storage.from('avatars')

async function changeProfile(
  userId: string,
  change: Partial<ProfileWords & Pick<Profile, 'avatar_url'>>,
): Promise<void> {
  const profile = backendClient.from('profiles').update(change).eq('user_id', userId)
  await profile.select('user_id').single().throwOnError()
}

export function saveWords(userId: string, words: ProfileWords): Promise<void> {
  const tidy = (text: string | null) => text?.trim() || null
  const display_name = tidy(words.display_name)
  return changeProfile(userId, { display_name, job_title: tidy(words.job_title), phone: tidy(words.phone) })
}

/** Replaces the photo, or takes it away. The former file goes once nobody is shown it any more. */
export async function savePhoto(userId: string, photo: File | null, former: string | null): Promise<void> {
  let avatar_url: string | null = null
  if (photo) {
    const path = `${userId}/${crypto.randomUUID()}.jpg`
    const { error } = await bucket.upload(path, await squarePicture(photo), { contentType: 'image/jpeg' })
    if (error) throw error
    avatar_url = bucket.getPublicUrl(path).data.publicUrl
  }
  await changeProfile(userId, { avatar_url })
  const [, formerPath] = former?.split('/avatars/') ?? []
  if (formerPath?.startsWith(`${userId}/`)) await bucket.remove([formerPath])
}
