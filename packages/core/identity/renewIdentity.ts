import { refreshOmnarAccessToken } from '~/packages/db/backendClient'
import { followIdentity } from './followIdentity'

let isFollowing = false

/** A fresh token in place of one that has run out, on a page without the backend client. An ended session leaves a visitor. */
export async function renewIdentity(expired: string | undefined): Promise<string | undefined> {
  if (!isFollowing) followIdentity()
  isFollowing = true
  return (await refreshOmnarAccessToken(expired)) ?? undefined
}
