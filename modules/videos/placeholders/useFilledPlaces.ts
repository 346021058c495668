/*
 * Loads the values of named places for the workspace and the user, and hands them to the editor's
 * `places` once they are there; until then these stay as they were.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useUserId } from '~/packages/core/identity/useUserId'
import { filledPlacesQuery } from '~/shared/brand/filledPlaces'

/** Shows the open film with the values of named places. */
export function useFilledPlaces(): void {
  const { workspaceId, places } = useFilmEditor()
  const { data } = useQuery(filledPlacesQuery(workspaceId, useUserId()))
  useEffect(() => {
    if (data) places.set(data)
  }, [data, places])
}
