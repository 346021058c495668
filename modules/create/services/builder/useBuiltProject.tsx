import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readVersion, versionsQuery } from '~/shared/editor/versions/versionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PagesWith } from '~/shared/builder/pages/openPages'
import type { Design } from '~/shared/drawing/stored/design'
import { useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import type { BuiltHistory } from './history/builtHistory'
import { type BuiltKind, type BuiltPlace, earlierVersion, type OpenBuilt } from './openBuilt'

type Options<Facts> = BuiltPlace & {
  project: Design
  built: OpenBuilt<Facts>
  editorKind: BuiltKind
  /** Where projects of this kind open, up to their id. */
  address: string
  contentOf: (project: Pick<Design, 'content'>) => PagesWith<Facts>
  write: (content: PagesWith<Facts>) => object
}

/** What both editors of pages do with the project around them: name, address, versions, banner. */
export function useBuiltProject<Facts>(options: Options<Facts>) {
  const {
    project,
    built,
    editorKind,
    address,
    contentOf,
    write,
    nameEntries,
    isReadOnly,
    isGuest,
    onReload,
    accessToken,
  } = options
  const { t } = useTranslation('editor')
  const { pages, session, id, workspaceId, states } = built
  const queryClient = useQueryClient()
  const isStored = useObservable(built.isStored)
  useEffect(() => session.start(), [session])
  useEffect(() => (isReadOnly || accessToken ? undefined : states.start()), [states, isReadOnly, accessToken])
  useEffect(
    () => states.count.subscribe(() => void queryClient.invalidateQueries({ queryKey: versionsQuery(id).queryKey })),
    [states, queryClient, id],
  )

  const readState = async (version: DesignVersion) => contentOf({ content: await readVersion(version) })
  const { name, dialogs, ...opened } = useOpenedProject<PagesWith<Facts>>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    readVersion: readState,
    returnTo: (content) => pages.replace(earlierVersion, content),
    undo: pages.history.undo,
    session,
    onRename: built.setName,
  })
  useProjectInAddress({ id, workspaceId, name, kind: editorKind, isStored, session, parameter: 'design' })

  const keepAsCopy = async (copyId: string) => {
    await saveAsProject(copyId, t('outdated.copyName', '{{name}}, my version', { name }), project, write(pages.read()))
    return address + copyId
  }
  const history: BuiltHistory = { projectId: id, isStored, read: readState, restore: opened.restore, keep: states.keep }
  return {
    name,
    dialogs,
    history,
    isStored,
    nameEntries: [...opened.nameEntries, ...(isStored ? nameEntries : [])],
    showVersions: opened.showVersions,
    banner: (
      <SessionBanner
        documentId={id}
        session={session}
        isReadOnly={isReadOnly}
        onLoad={onReload}
        keepAsCopy={keepAsCopy}
      />
    ),
  }
}
