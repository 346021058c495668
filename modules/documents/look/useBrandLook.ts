import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { fixedLooks, parsePermissionPreset } from '~/packages/core/documents/permissionPreset'
import { brandSwatchesQuery } from '~/shared/brand/brandColors'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { brandFontsQuery } from '~/shared/fonts/brandFonts'
import { type BrandLook, holdLook } from './heldLook'

const readable = 4.5

/** The fonts and the main colour of a workspace's own kit, whichever one somebody works with just now. */
export const brandLookQuery = (workspaceId: string, queryClient: QueryClient) =>
  queryOptions({
    queryKey: ['brand-look', workspaceId],
    staleTime: 5 * 60_000,
    enabled: workspaceId !== '',
    queryFn: async (): Promise<BrandLook> => {
      const [{ roles }, swatches] = await Promise.all([
        queryClient.ensureQueryData(brandFontsQuery(workspaceId)),
        queryClient.ensureQueryData(brandSwatchesQuery(workspaceId)),
      ])
      return { ...roles, accent: swatches.find(({ value }) => contrastOf(value, '#ffffff') >= readable)?.value }
    },
  })

/** Holds the open document to the brand, as far as its template wants that. */
export function useHeldLook(): void {
  const { editor, project } = useDocumentEditor()
  const queryClient = useQueryClient()
  const { restrictions, book_type, workspace_id } = project
  const isHeld = book_type === 'restricted_design'
  const { data } = useQuery({ ...brandLookQuery(workspace_id, queryClient), enabled: isHeld && workspace_id !== '' })
  useEffect(() => {
    holdLook(editor, isHeld ? fixedLooks(parsePermissionPreset(restrictions)) : [], data)
  }, [editor, data, isHeld, restrictions])
}
