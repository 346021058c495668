/*
 * Shows the conversation that useSheetChat holds, with starter questions while it is empty, a
 * field for new ones below, and a line that names the cells in question. Starters and typed
 * questions go through the same `send`. The messages live in the state of this component, so they
 * are gone once it unmounts, and a running answer is aborted then.
 */
import { useEffect, useRef } from 'react'
import { rangeName } from '~/modules/sheets/model/address'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { Button } from '~/shared/ui/Button'
import { QuestionField } from '~/shared/writing/QuestionField'
import { areaInQuestion } from './sheetContext'
import { useSheetChat } from './useSheetChat'

/** Questions about the sheet, with answers as they are written. */
export function AssistantPanel() {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  // The values of these two go unused: they make the panel render again when the selection or the
  // sheet changes, so that the range and the name at the bottom, read straight from the book, stay
  // current.
  useObservable(book.selection)
  useObservable(book.sheetId)
  const { messages, isBusy, send, stop } = useSheetChat()
  const end = useRef<HTMLDivElement>(null)
  // While busy, a last message from the user means that no piece of the answer has come yet, and
  // then the grey bar stands in for it.
  const last = messages.at(-1)
  // Each piece of an answer puts a new object in the last place, so this runs while the answer
  // grows and not only when a message is added.
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'nearest' })
  }, [last])
  // The translated text is the label, the question that is sent and the key in the list, so no two
  // may read the same.
  const starters = [
    t('assistant.summary', 'Summarize these cells'),
    t('assistant.unusual', 'What stands out here?'),
    t('assistant.trend', 'What grew most?'),
  ]
  // The field gets its stop action only while an answer is on its way, the time in which `send`
  // ignores further questions.
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div
        aria-live="polite"
        aria-busy={isBusy}
        className="grid min-h-0 flex-1 content-start gap-4 overflow-y-auto p-4 text-sm"
      >
        {messages.length === 0 && (
          <>
            <p className="text-muted-foreground">
              {t(
                'assistant.intro',
                'Ask about the selected cells, or about the whole sheet. Your cells stay as they are.',
              )}
            </p>
            <div className="grid justify-items-start gap-2">
              {starters.map((question) => (
                <Button key={question} size="sm" loading={false} onClick={() => send(question)}>
                  {question}
                </Button>
              ))}
            </div>
          </>
        )}
        {messages.map(({ role, content }, at) =>
          role === 'user' ? (
            // oxlint-disable-next-line react/no-array-index-key -- nothing comes between them
            <p key={at} className="ms-8 justify-self-end rounded-lg bg-muted px-3 py-2 whitespace-pre-wrap">
              {content}
            </p>
          ) : (
            // oxlint-disable-next-line react/no-array-index-key -- nothing comes between them
            <div key={at} className="reading grid min-w-0 gap-2">
              <MarkdownText text={content} />
            </div>
          ),
        )}
        {isBusy && last?.role === 'user' && (
          <div aria-hidden className="h-2.5 w-24 animate-skeleton rounded-full bg-muted" />
        )}
        <div ref={end} />
      </div>
      <div className="grid gap-1.5 border-t p-3">
        <QuestionField
          label={t('assistant.question', 'Question')}
          placeholder={t('assistant.example', 'Which supplier grew most?')}
          draftKey={`sheet-question-${book.id}`}
          action={t('assistant.ask', 'Ask')}
          onAsk={(question) => void send(question)}
          stop={isBusy ? { label: t('assistant.stop', 'Stop'), onClick: stop } : undefined}
        />
        <p className="truncate text-xs text-subtle-foreground">
          {t('assistant.about', 'About {{range}} of "{{name}}"', {
            range: rangeName(areaInQuestion(book)),
            name: nameOf(book.sheet()),
          })}
        </p>
      </div>
    </div>
  )
}
