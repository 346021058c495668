import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { PhotoStart } from '~/modules/photos/start/PhotoStart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { OpenedPhoto } from './OpenedPhoto'
import { readPhoto } from './storedPhoto'

/** The editor with the photo that the address names, or the place where one is begun. */
export function PhotoRoute() {
  const { t } = useTranslation('photos')
  const [search] = useSearchParams()
  const named = search.get('design') ?? search.get('id')
  const workspaceId = useWorkspaceId()
  const [begun, setBegun] = useState<{ photo: StoredPhoto; isNamed: boolean }>()
  const begunId = begun?.photo.project.id
  if (begun && named === begunId && !begun.isNamed) setBegun({ ...begun, isNamed: true })
  // Whoever comes back to what was begun here opens it as it was saved.
  if (begun?.isNamed && named !== begunId) setBegun(undefined)
  const id = named ?? begunId
  // Guests open what was shared with them, and have no place for anything new.
  if (!id)
    return workspaceId ? (
      <PhotoStart onBegin={(photo) => setBegun({ photo, isNamed: false })} />
    ) : (
      <Navigate to="/home" replace />
    )
  return (
    <OpenProject
      key={id}
      id={id}
      kind="photo"
      read={readPhoto}
      Opened={OpenedPhoto}
      begun={id === begunId ? begun?.photo : undefined}
      unreadable={t('unreadable', 'This photo could not be read. It is still stored, and nothing in it was changed.')}
    />
  )
}
