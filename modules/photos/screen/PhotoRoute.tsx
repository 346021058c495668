import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { PhotoStart } from '~/modules/photos/start/PhotoStart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { OpenedPhoto } from './OpenedPhoto'
import { useStoredPhoto } from './storedPhoto'

/** The editor with the photo that the address names, or the place where one is begun. */
export function PhotoRoute() {
  const [search] = useSearchParams()
  const named = search.get('design') ?? search.get('id')
  const workspaceId = useWorkspaceId()
  const [begun, setBegun] = useState<{ photo: StoredPhoto; isNamed: boolean }>()
  const begunId = begun?.photo.project.id
  if (begun && named === begunId && !begun.isNamed) setBegun({ ...begun, isNamed: true })
  // The way back to the start leaves what was begun there.
  if (begun?.isNamed && !named) setBegun(undefined)
  const id = named ?? begunId
  // Guests open what was shared with them, and have no place for anything new.
  if (!id)
    return workspaceId ? (
      <PhotoStart onBegin={(photo) => setBegun({ photo, isNamed: false })} />
    ) : (
      <Navigate to="/home" replace />
    )
  return <PhotoScreen key={id} id={id} begun={id === begunId ? begun?.photo : undefined} />
}

function PhotoScreen({ id, begun }: { id: string; begun?: StoredPhoto }) {
  const { t } = useTranslation('photos')
  const opened = useStoredPhoto(id, begun !== undefined)
  // Once it was saved elsewhere, what began here is read anew like any other.
  const stored = opened.data === undefined ? begun : opened.data
  const isUnreadable = opened.isError && !(opened.error instanceof TypeError)
  return (
    <OpenProject
      id={id}
      opened={opened}
      project={stored && stored.project}
      problem={
        isUnreadable
          ? t('unreadable', 'This photo could not be read. It is still stored, and nothing in it was changed.')
          : undefined
      }
      shows={(kind) => kind === 'photo'}
    >
      {(place) => stored && <OpenedPhoto key={`${id} ${opened.dataUpdatedAt}`} stored={stored} {...place} />}
    </OpenProject>
  )
}
