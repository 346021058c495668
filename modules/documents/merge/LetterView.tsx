import { useMemo } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { PaperView } from '~/modules/documents/services/PaperView'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useObservable } from '~/shared/editor/observable'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { letterOf } from './letters'
import type { MergeDraft } from './mergeDraft'
import { recordsOf } from './mergeValues'

/** How days and sums are written in letters of this workspace. */
export function useLetterLocale(): string {
  const { currentWorkspace } = useCurrentWorkspace()
  return useLocaleFormat({ workspaceCountry: countryOfWorkspace(currentWorkspace) }).locale
}

type Props = { template: string; draft?: MergeDraft; /** The row whose letter shows. */ place: number }

/** One letter on its paper. Of a long table only this one is drawn. */
export function LetterView({ template, draft, place }: Props) {
  const { settings, name } = useDocumentEditor()
  const paper = useObservable(settings)
  const locale = useLetterLocale()
  const html = useMemo(() => {
    const row = draft?.table.rows[place]
    if (!draft || !row) return template
    const [record = {}] = recordsOf({ ...draft.table, rows: [row] }, draft.matching)
    return letterOf(template, record, { locale })
  }, [template, draft, place, locale])
  return (
    <div className="size-full overflow-y-auto px-4 py-5 sm:px-10 lg:py-8">
      <div className="mx-auto max-w-[794px]">
        <PaperView html={html} settings={paper} name={name} />
      </div>
    </div>
  )
}
