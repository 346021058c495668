import { BookOpen, Sparkles, Square } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { compareWords } from '~/modules/documents/suggestions/compareWords'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useTextPart } from '~/shared/writing/editor/textState'
import { useFollowedRange } from '~/modules/documents/comments/useFollowedRange'
import { insertBelow, type Range, rewritePassage, textOf } from './passage'
import type { KnowledgeChunk } from './retrieveKnowledgeContext'
import type { useAiTextStream } from './useAiTextStream'

type Props = {
  stream: ReturnType<typeof useAiTextStream>
  /** The text that it is about. */
  range: Range
  /** What was asked for is no other form of the text. */
  isQuestion: boolean
  knowledge: KnowledgeChunk[]
  onClose: () => void
}

/** What the AI proposes, as it grows: old and new words against each other, to be taken or dropped. */
export function Proposal({ stream, range: asked, isQuestion, knowledge, onClose }: Props) {
  const { t } = useTranslation('review')
  const { editor } = useDocumentEditor()
  const { text, isStreaming, error } = stream
  const range = useFollowedRange(editor, asked)
  const before = useTextPart(editor, ({ doc }) => textOf(doc, range))
  if (error instanceof NoAIProviderError) {
    return (
      <EmptyState
        size="panel"
        icon={Sparkles}
        title={t('assist.notConnected', 'AI is not available here yet')}
        text={t('assist.unchanged', 'Your text is unchanged. Once AI is available, proposals appear here.')}
        actions={
          <>
            <MissingAI isSaid />
            <Button onClick={onClose}>{t('assist.back', 'Back')}</Button>
          </>
        }
      />
    )
  }
  const pages = [...new Set(knowledge.flatMap(({ pageTitle }) => pageTitle || []))]
  const put = (place: typeof rewritePassage) => {
    editor.view.dispatch(place(editor.state, range, text))
    onClose()
    editor.commands.focus()
  }
  const isWaiting = !text && !error
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div aria-live="polite" aria-busy={isStreaming} className="min-h-0 overflow-y-auto px-4 pb-4 text-sm">
        {isWaiting && <Skeleton rows={3} size="panel" />}
        {text && (isQuestion || isStreaming) && <p className="whitespace-pre-wrap">{text}</p>}
        {text && !isQuestion && !isStreaming && (
          <p>
            {compareWords(before, text).map(({ value, added, removed }, index) => {
              // oxlint-disable-next-line react/no-array-index-key -- words have no other name
              if (added)
                return (
                  <ins key={index} className="text-green-text underline-offset-2">
                    {value}
                  </ins>
                )
              // oxlint-disable-next-line react/no-array-index-key -- as above
              if (removed)
                return (
                  <del key={index} className="text-red-text">
                    {value}
                  </del>
                )
              return value
            })}
          </p>
        )}
        {error && (
          <p role="alert" className="pt-3 text-red-text">
            {t('assist.failed', 'The answer was cut off. {{reason}}', { reason: error.message })}
          </p>
        )}
        {pages.length > 0 && (
          <section className="pt-4">
            <h3 className="text-xs font-medium text-muted-foreground">{t('assist.pages', 'Pages it has read')}</h3>
            <ul className="grid gap-1 pt-1.5">
              {pages.map((page) => (
                <li key={page} className="flex items-center gap-2">
                  <BookOpen size={14} className="shrink-0 text-muted-foreground" aria-hidden />
                  {page}
                </li>
              ))}
            </ul>
          </section>
        )}
      </div>
      <div className="flex flex-wrap gap-2 px-4 pb-4">
        {isStreaming ? (
          <Button size="sm" icon={Square} loading={false} onClick={stream.abort}>
            {t('assist.stop', 'Stop')}
          </Button>
        ) : (
          <>
            {text && isQuestion && (
              <Button size="sm" variant="primary" onClick={() => put(before.trim() ? insertBelow : rewritePassage)}>
                {t('assist.insert', 'Insert')}
              </Button>
            )}
            {text && (!isQuestion || before.trim() !== '') && (
              <Button size="sm" variant={isQuestion ? 'secondary' : 'primary'} onClick={() => put(rewritePassage)}>
                {isQuestion ? t('assist.replace', 'Replace the text') : t('assist.insert', 'Insert')}
              </Button>
            )}
            <Button size="sm" variant="ghost" onClick={onClose}>
              {t('assist.drop', 'Discard')}
            </Button>
          </>
        )}
      </div>
    </div>
  )
}
