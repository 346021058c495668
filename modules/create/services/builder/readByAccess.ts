import { fetchByAccess } from '~/shared/editor/store/externalAccess'
import { readDesign } from '~/modules/create/services/store/loadDesign'
import type { Design } from '~/shared/drawing/stored/design'

/** A project as an access from outside reads it; null where it opens none. */
export async function readByAccess(accessToken: string, id: string): Promise<Design | null> {
  return readDesign(await fetchByAccess(accessToken, `projects-api?id=${encodeURIComponent(id)}`))
}
