import type { Profile } from '~/packages/core/people/profilesData'
import { backendClient } from '~/packages/db/backendClient'
import { readTypedLink } from '~/shared/writing/typedLink'
import { linkNames, type ProfileLinks } from './profileLinks'
import { squarePicture } from './squarePicture'

export type ProfileWords = Pick<Profile, 'display_name' | 'job_title' | 'phone'> & ProfileLinks

const bucket = backendClient.storage.from('avatars')

async function changeProfile(
  userId: string,
  change: Partial<ProfileWords & Pick<Profile, 'avatar_url'>>,
): Promise<void> {
  const profile = backendClient.from('profiles').update(change).eq('user_id', userId)
  await profile.select('user_id').single().throwOnError()
}

/** Saves what was typed, and nothing else: a link stored long ago stays as it is. */
export function saveWords(userId: string, typed: Partial<ProfileWords>): Promise<void> {
  const change = { ...typed }
  for (const name of ['display_name', 'job_title', 'phone', ...linkNames] as const) {
    if (typed[name] !== undefined) change[name] = typed[name]?.trim() || null
  }
  for (const name of linkNames) {
    const link = change[name]
    if (link) change[name] = readTypedLink(link) ?? link
  }
  return changeProfile(userId, change)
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
