import { projectReader } from '~/modules/create/services/access/storedProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { timeAsync, timeSync } from '~/modules/photos/metrics/metrics'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { photoOf } from '~/modules/photos/model/photoSnapshot'

export const readPhoto = projectReader({
  kind: 'photo',
  fetch: (id) => timeAsync('open.fetchProject', () => fetchDesignProject(id)),
  read: (project) => {
    const content = timeSync('open.parseSnapshot', () => photoOf(project))
    return content && { content }
  },
  readKept: (content: PhotoContent) => ({ content }),
})

export const loadPhotoProject = async (id: string): Promise<StoredPhoto | null> => (await readPhoto(id))?.stored ?? null
