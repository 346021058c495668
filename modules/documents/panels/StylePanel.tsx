import { useQuery } from '@tanstack/react-query'
import { CheckCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { useTextPart } from '~/shared/writing/editor/textState'
import { lintWritingStyle, type StyleIssue } from './writingStyle'

const most = 200

/** What reads badly, with the way to each place. */
export function StylePanel() {
  const { t } = useTranslation('editor')
  const { editor, project } = useDocumentEditor()
  const query = useQuery({
    queryKey: ['writing-style', project.id],
    queryFn: async () => ({ issues: await lintWritingStyle(editor), doc: editor.state.doc }),
    networkMode: 'always',
    structuralSharing: false,
    staleTime: 0,
    gcTime: 0,
  })
  const isChanged = useTextPart(editor, ({ doc }) => query.data !== undefined && query.data.doc !== doc)
  const show = ({ from, to, offender }: StyleIssue) => {
    const { doc } = editor.state
    // The text may have moved on since it was looked through.
    if (to > doc.content.size || doc.textBetween(from, to) !== offender) return void query.refetch()
    scrollEditorToPosition(editor, from)
    return editor.commands.setTextSelection({ from, to })
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      {isChanged && (
        <div className="px-2 pb-2">
          <Button size="sm" loading={query.isFetching} onClick={() => void query.refetch()}>
            {t('proofing.again', 'Check again')}
          </Button>
        </div>
      )}
      <QueryView query={query} size="panel">
        {({ issues }) =>
          issues.length === 0 ? (
            <EmptyState
              size="panel"
              icon={CheckCheck}
              title={t('proofing.none', 'Nothing to improve')}
              text={t(
                'proofing.use',
                'English texts are checked for doubled words, clichés, vague words and the passive',
              )}
            />
          ) : (
            <ul>
              {issues.slice(0, most).map((issue) => (
                <li key={`${issue.from} ${issue.reason}`}>
                  <button
                    type="button"
                    onClick={() => show(issue)}
                    className="ring-inset-focus grid w-full gap-0.5 rounded-md px-2 py-2 text-start text-sm hover:bg-hover"
                  >
                    <span className="font-medium">{issue.offender}</span>
                    <span lang="en" className="text-xs text-muted-foreground">
                      {issue.reason}
                    </span>
                  </button>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </div>
  )
}
