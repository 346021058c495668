import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { timeAsync, timeSync } from '~/modules/photos/metrics/metrics'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { photoWithoutRow } from '~/modules/photos/start/beginPhoto'
import { findDraft } from '~/shared/editor/saving/drafts'

/** Work that this browser has kept of a photo that was never stored, or can't be read without a connection. */
async function readKept(id: string): Promise<StoredPhoto | null> {
  const draft = await findDraft<PhotoContent>(id)
  if (draft?.editorType !== 'photo') return null
  const { name = '' } = (draft.row ?? {}) as { name?: string }
  const project = { ...photoWithoutRow(id, draft.tenantId, name), current_version: draft.basedOn }
  return { project, content: draft.content, isNew: draft.basedOn === null, isKept: true }
}

/** An empty photo never opens in the place of one that can't be read: that throws. */
export async function loadPhotoProject(id: string): Promise<StoredPhoto | null> {
  try {
    const project = await timeAsync('open.fetchProject', () => fetchDesignProject(id))
    if (!project) {
      const kept = await readKept(id)
      return kept?.isNew ? kept : null
    }
    const content = timeSync('open.parseSnapshot', () => photoOf(project))
    if (content) return { project, content }
    // Projects of other kinds are led to their own editor.
    if (project.kind !== 'photo') return { project, content: { layers: [], width: 1, height: 1, dpi: 72 } }
    throw new Error('The project holds no photo')
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : null
    if (kept) return kept
    throw error
  }
}

/** A photo as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredPhoto(id: string, isBegun: boolean) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-photo', id],
    queryFn: () => loadPhotoProject(id),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    structuralSharing: false,
  })
}
