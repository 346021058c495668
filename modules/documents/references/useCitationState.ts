import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CitationOptions } from '~/modules/documents/schema/citations/citationLabel'
import { citedTags } from '~/modules/documents/schema/citations/refreshCitations'
import type { CitationSource } from '~/modules/documents/schema/citations/sources'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { refreshReferences, type SourceList } from '~/modules/documents/schema/references/keepCurrent'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { showToast } from '~/shared/ui/showToast'
import { deleteMasterSource, masterSourcesQuery, storeMasterSource } from './sourcesData'

const citations = finderOf('citation')

type MasterChange = { source: CitationSource; before?: string; isGone?: boolean }

/** The sources of the open document and of its workspace, and what can be done with them. */
export function useCitationState() {
  const { t } = useTranslation('editor')
  const { editor, project, isGuest, references, setReferences } = useDocumentEditor()
  const { sources, citationStyle: style } = useObservable(references)
  const dialog = useObservable(editor.storage.references.dialog)
  const queryClient = useQueryClient()
  const masterQuery = masterSourcesQuery(isGuest ? '' : project.workspace_id)
  const master = useQuery(masterQuery)
  const masterSources = master.data ?? []
  const changeMaster = useMutation({
    mutationFn: ({ source, before, isGone }: MasterChange) =>
      isGone
        ? deleteMasterSource(project.workspace_id, source.tag)
        : storeMasterSource(project.workspace_id, source, before),
    onSettled: () => queryClient.invalidateQueries({ queryKey: masterQuery.queryKey }),
    meta: { failureTitle: t('sources.notSaved', 'The shared list could not be changed') },
  })
  const show = editor.storage.references.dialog.set

  /** Keeps a source in the place of the one with the name `before`. What cites it follows. */
  function saveInDocument(source: CitationSource, before?: string): void {
    const others = sources.filter(({ tag }) => tag !== before && tag !== source.tag)
    const { tr } = editor.state
    if (before && before !== source.tag)
      for (const { node, position } of citations(tr.doc))
        if (node.attrs.tag === before) tr.setNodeAttribute(position, 'tag', source.tag)
    if (tr.docChanged) editor.view.dispatch(tr)
    setReferences({ sources: [...others, source] })
  }

  return {
    sources,
    masterSources,
    master,
    style,
    dialog,
    isSaving: changeMaster.isPending,
    citedTags: () => new Set(citedTags(editor.state.doc)),
    closeDialog: () => show(undefined),
    newSource: (target: SourceList = 'current') =>
      show({ kind: 'source', target, isManaging: dialog?.kind === 'manage' }),
    editSource: (source: CitationSource, target: SourceList) =>
      show({ kind: 'source', source, target, isManaging: dialog?.kind === 'manage' }),
    /** Saves into one list, and a new source into the shared one, too, where that is wanted. Throws what the shared list refuses. */
    async saveSource(
      source: CitationSource,
      target: SourceList,
      { before, alsoShared = false }: { before?: string; alsoShared?: boolean },
    ): Promise<void> {
      if (target === 'master' || alsoShared)
        await changeMaster.mutateAsync({ source, before: alsoShared ? undefined : before })
      if (target === 'current') saveInDocument(source, before)
    },
    /** From one list into the other. */
    copySource(source: CitationSource, target: SourceList): void {
      if (target === 'current') saveInDocument(source)
      else changeMaster.mutate({ source })
    },
    /** What cites it keeps its words. */
    deleteSource(source: CitationSource, target: SourceList): void {
      const isShared = target === 'master'
      if (isShared) changeMaster.mutate({ source, isGone: true })
      else setReferences({ sources: sources.filter(({ tag }) => tag !== source.tag) })
      showToast({
        title: t('sources.deleted', '“{{name}}” is no longer in the list', { name: source.title || source.tag }),
        action: {
          label: t('common:undo', 'Undo'),
          onClick: () =>
            isShared
              ? changeMaster.mutate({ source })
              : setReferences({ sources: [...references.get().sources, source] }),
        },
      })
    },
    applyCitationOptions(pos: number | undefined, options: CitationOptions): void {
      const { tr } = editor.state
      // It may be gone by now.
      if (pos === undefined || tr.doc.nodeAt(pos)?.type.name !== 'citation') return
      for (const [name, value] of Object.entries(options)) tr.setNodeAttribute(pos, name, value)
      editor.view.dispatch(tr)
      refreshReferences(editor)
    },
  }
}

export type CitationState = ReturnType<typeof useCitationState>
