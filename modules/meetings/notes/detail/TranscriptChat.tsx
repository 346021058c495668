/*
 * Holds a conversation about one recording. The messages belong to the parent: a question goes to
 * the notetaker-ask function with a little of what came before, and question and answer are handed
 * up together through onChange once the call succeeds. Until then the question is drawn from the
 * pending mutation, not from the list. The field and the proposals both go through the same send.
 */
import { useMutation } from '@tanstack/react-query'
import { ArrowUp, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { MissingAI } from '~/shared/connections/MissingAI'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { Problem } from '~/shared/ui/Problem'
import { TextField } from '~/shared/ui/TextField'

/**
 * An assistant message with empty content is a valid one: it means that no answer was written, and
 * found then holds the lines to show in its place.
 */
type Message = { id: string; role: 'user' | 'assistant'; content: string; found?: string[] }
type Props = { recordingId: string; hasText: boolean; messages: Message[]; onChange: (messages: Message[]) => void }
export type TranscriptMessages = Message[]

/** Questions about one recording, answered from what was said in it. */
export function TranscriptChat({ recordingId, hasText, messages, onChange }: Props) {
  const { t } = useTranslation('notes')
  // Emptied as soon as a question is sent. If the call fails, the question comes back, but only
  // into an empty field: words typed in the meantime win.
  const [question, setQuestion] = useState('')
  const ask = useMutation({
    // Messages without content are taken out before the last eight are picked, so they use up none
    // of the places: of 12 messages with 2 empty ones, the 3rd to the 10th of the remaining ten
    // are sent. Ids and found lines stay behind.
    mutationFn: (asked: string) =>
      callFunction('notetaker-ask', {
        transcription_id: recordingId,
        question: asked,
        before: messages
          .filter(({ content }) => content)
          .slice(-8)
          .map(({ role, content }) => ({ role, content })),
      }),
    // The question does not vanish with this, since ask.variables still holds it and it is drawn
    // below the messages while the call runs.
    onMutate: () => setQuestion(''),
    // The pair is added in one call, so a failed question leaves nothing in the list. A missing
    // answer becomes '', which is what leads Said to the found lines.
    onSuccess: ({ answer, found }, asked) =>
      onChange([
        ...messages,
        { id: crypto.randomUUID(), role: 'user', content: asked },
        { id: crypto.randomUUID(), role: 'assistant', content: answer ?? '', found },
      ]),
    // Nobody types it twice.
    onError: (_, asked) => setQuestion((now) => now || asked),
    meta: { tellsFailure: true },
  })
  // Blank words go nowhere, nor does a second question while the first is pending. The result is
  // of no use to callers, it merely carries the conditions.
  const send = (words: string) => words.trim() && !ask.isPending && ask.mutate(words.trim())
  // The translated label is also the question that is sent. These are offered while the
  // conversation is empty and the recording has text.
  const proposals = [
    t('ask.promised', 'What did we promise?'),
    t('ask.decided', 'What was decided?'),
    t('ask.price', 'What was said about the price?'),
  ]
  return (
    <div className="mx-auto flex min-h-full max-w-read flex-col px-4 md:px-6">
      <div
        role="log"
        aria-label={t('answers', 'Questions and answers')}
        className="grid flex-1 content-start gap-5 py-6"
      >
        {messages.length === 0 && !ask.isPending && (
          <div className="grid justify-items-start gap-2">
            <p className="flex items-center gap-2 pb-2 text-base text-muted-foreground">
              <Sparkles size={16} className="text-purple-text" aria-hidden />
              {t('askAbout', 'Ask anything about this talk')}
            </p>
            {hasText &&
              proposals.map((proposal) => (
                <Button key={proposal} size="sm" loading={false} onClick={() => send(proposal)}>
                  {proposal}
                </Button>
              ))}
          </div>
        )}
        {messages.map((message) => (
          <Said key={message.id} message={message} />
        ))}
        {ask.isPending && (
          <>
            <Said message={{ id: '', role: 'user', content: ask.variables }} />
            <output className="text-sm text-muted-foreground">{t('readsTalk', 'Reading what was said…')}</output>
          </>
        )}
        {ask.isError && <Problem>{reasonOf(ask.error) || failureText(ask.error)}</Problem>}
      </div>
      <form
        className="sticky bottom-0 flex items-end gap-2 bg-card pt-2 pb-4"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page again.
          event.preventDefault()
          void send(question)
        }}
      >
        <span className="min-w-0 flex-1">
          <TextField
            size="lg"
            hideLabel
            label={t('yourQuestion', 'Your question')}
            placeholder={t('askAbout', 'Ask anything about this talk')}
            disabled={!hasText}
            maxLength={2000}
            value={question}
            onChange={setQuestion}
          />
        </span>
        <IconButton
          type="submit"
          size="lg"
          variant="primary"
          icon={ArrowUp}
          label={t('ask.send', 'Ask')}
          disabled={!question.trim() || ask.isPending}
        />
      </form>
    </div>
  )
}

/**
 * One message in one of three shapes: a question as a bubble, a written answer as Markdown, or the
 * found lines when no answer was written.
 */
function Said({ message: { role, content, found } }: { message: Message }) {
  const { t } = useTranslation('notes')
  // Questions are drawn as plain text, so Markdown signs in them stay as typed. This branch also
  // draws the pending question, which has no id yet.
  if (role === 'user')
    return <p className="max-w-[85%] justify-self-end rounded-lg bg-muted px-3.5 py-2 text-base">{content}</p>
  if (content)
    return (
      <div className="text-base wrap-anywhere">
        <MarkdownText text={content} />
      </div>
    )
  // Reached by an assistant message with empty content. With found = ['We ship on Monday'] the
  // notice introduces that line; with an empty or missing list it says that nothing fits, and the
  // list below stays empty.
  return (
    <div className="grid gap-2 text-base">
      <MissingAI
        text={
          found?.length
            ? t('plainAnswer', 'AI is not available here yet. This was said about it:')
            : t('nothingSaid', 'AI is not available here yet, and nothing in the text fits these words.')
        }
      />
      <ul className="grid gap-1.5">
        {found?.map((line) => (
          <li key={line} className="border-s-2 ps-3">
            {line}
          </li>
        ))}
      </ul>
    </div>
  )
}
