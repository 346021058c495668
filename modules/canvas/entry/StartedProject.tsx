import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { useWorkspaceOfDesign } from '~/modules/create/services/access/useWorkspaceOfDesign'
import { blankPage } from '~/shared/drawing/page/blankPage'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { useEditorAddress, withBack } from '~/shared/editor/projects/openProjectByType'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { keepMadeDesign } from '~/modules/create/services/store/prefetchDesign'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorState } from '~/shared/ui/ErrorState'
import { trackBoardEvent } from '~/modules/canvas/whiteboard/trackBoardEvent'
import { isEndlessKind } from '~/shared/drawing/stored/pagesOf'
import { firstPagesFor } from './firstPages'
import { MissingTemplate } from './MissingTemplate'
import { newDesignFor, propertyIn } from './newDesign'

/** Makes the design that the address asks for, in the workspace that it names, and goes on to its own address. */
export function StartedProject() {
  const { t } = useTranslation('projects')
  const [search] = useSearchParams()
  const navigate = useNavigate()
  const addressOf = useEditorAddress()
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const isWorkspaceOpen = useWorkspaceOfDesign(search.get('wsid') ?? workspace_id)
  const [id] = useState(() => search.get('new') ?? crypto.randomUUID())
  const create = useMutation({
    mutationFn: async () => {
      const found = await firstPagesFor(search)
      if (!found) return 'none'
      const { workspaceId, source_template_id, ...first } = found
      if (source_template_id && !first.pages.length) return 'unreadable'
      // A template of another workspace begins a design there, unless the address names one.
      const place = (!search.has('wsid') && workspaceId) || workspace_id
      const source = !workspaceId || workspaceId === place ? { source_template_id } : {}
      const { name, product_mode, size, designMetadata } = newDesignFor(search)
      const isEndless = isEndlessKind(product_mode)
      const page = first.pages[0] ?? {
        ...(isEndless && { isEndless }),
        ...blankPage(size, t('editor:pages.numbered', 'Page {{number}}', { number: 1 })),
      }
      const { width, height } = page
      const pages = [page, ...first.pages.slice(1)]
      const known = { ...(first.designMetadata ?? designMetadata), ...propertyIn(search) }
      const begun = {
        name: t(name.key, name.english),
        ...first,
        designMetadata: known,
        ...source,
        pages,
        width,
        height,
        product_mode,
      }
      const folder_id = place === workspace_id ? folderToBeginIn() : undefined
      return createDesignProject({ id, workspace_id: place, folder_id, ...begun })
    },
    onSuccess: (design) => {
      if (typeof design === 'string') return
      keepMadeDesign(design)
      if (search.get('product') === 'whiteboard') void trackBoardEvent('board_created', { boardId: id })
      invalidateProjectQueries(queryClient)
      const panel = search.get('panel')
      const shown = panel ? `&panel=${encodeURIComponent(panel)}` : ''
      const address = withBack(addressOf(id, search.get('product'), design.workspace_id), search.get('back'))
      void navigate(address + shown, { replace: true })
    },
    meta: { tellsFailure: true },
  })
  const begin = useEffectEvent(() => create.mutate())
  // Sent twice, the request finds the design that it has made.
  useEffect(() => {
    if (isWorkspaceOpen) begin()
  }, [isWorkspaceOpen])

  if (typeof create.data === 'string') return <MissingTemplate isThere={create.data === 'unreadable'} />
  if (!create.isError) return <OpeningEditor />
  return (
    <OpeningEditor>
      <ErrorState
        title={t('notBegun', 'The design could not be started')}
        text={t('needsConnection', 'You need a connection to start something new.')}
        onRetry={() => create.mutate()}
      />
    </OpeningEditor>
  )
}
