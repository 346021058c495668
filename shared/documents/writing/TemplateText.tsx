import { comma } from '~/packages/core/languages/comma'
import { FileUp, Sparkles, Undo2 } from 'lucide-react'
import { startTransition, useRef, useState, type DragEvent, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { documentTypeKeys, documentTypes } from '~/shared/documents/documentTypes'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { TemplateDraft } from './useTemplateDraft'
import { VariableInsertMenu } from './VariableInsertMenu'

type Props = { draft: TemplateDraft; place: RefObject<HTMLTextAreaElement | null>; isKnown: boolean }

/** What a template is called and says, with the ways to write it: by hand, from a file, by AI. */
export function TemplateText({ draft, place, isKnown }: Props) {
  const { t } = useTranslation('papers')
  const { field, change, loadTemplateFile } = draft
  const { value, problem } = field('text')
  const chooser = useRef<HTMLInputElement>(null)
  const insert = (variable: string) => {
    const area = place.current
    if (!area) return
    area.focus()
    // Like typed text, so that it can be taken back by keys.
    if (document.execCommand('insertText', false, variable)) return
    area.setRangeText(variable, area.selectionStart, area.selectionEnd, 'end')
    change({ text: area.value })
  }
  return (
    <>
      <div className="grid gap-3 px-4 pt-4 pb-3 sm:grid-cols-2 sm:px-6">
        <TextField {...field('name')} required autoFocus={!isKnown} label={t('name', 'Name')} />
        <Select
          {...field('type')}
          label={t('type', 'Kind of document')}
          options={documentTypeKeys.map((key) => ({
            value: key,
            label: t(documentTypes[key].label.key, documentTypes[key].label.english),
          }))}
        />
        <div className="sm:col-span-2">
          <TextField {...field('description')} label={t('description', 'Description')} />
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-2 px-4 pb-2 sm:px-6">
        <VariableInsertMenu onInsert={insert} />
        <Button size="sm" icon={FileUp} onClick={() => chooser.current?.click()}>
          {t('loadFile', 'Load a file')}
        </Button>
        <input
          ref={chooser}
          type="file"
          hidden
          aria-label={t('loadFile', 'Load a file')}
          onChange={({ target }) => {
            void loadTemplateFile(target.files?.[0])
            target.value = ''
          }}
        />
      </div>
      <CodeField
        place={place}
        value={value}
        round={draft.round}
        hasProblem={Boolean(problem)}
        onChange={(text) => change({ text })}
        onFile={(file) => void loadTemplateFile(file)}
      />
      {problem && (
        <p role="alert" className="px-4 pt-2 text-xs text-red-text sm:px-6">
          {problem}
        </p>
      )}
      <TemplateWish draft={draft} />
    </>
  )
}

type CodeProps = {
  place: RefObject<HTMLTextAreaElement | null>
  value: string
  /** Another one means that a file, an answer or a step back has replaced the text. */
  round: number
  hasProblem: boolean
  onChange: (text: string) => void
  onFile: (file: File) => void
}

/** Lines of longer texts are not broken, which would take too long at each key. */
const long = 50_000

/** A long text answers each key at once: all else follows when there is time. */
function CodeField({ place, value, round, hasProblem, onChange, onFile }: CodeProps) {
  const { t } = useTranslation('papers')
  const [typed, setTyped] = useState(value)
  const [known, setKnown] = useState(round)
  if (round !== known) {
    setKnown(round)
    setTyped(value)
  }
  const drop = (event: DragEvent) => {
    const [file] = event.dataTransfer.files
    if (!file) return
    event.preventDefault()
    onFile(file)
  }
  return (
    <textarea
      ref={place}
      aria-label={t('content', 'Content')}
      aria-invalid={hasProblem || undefined}
      spellCheck={false}
      wrap={typed.length > long ? 'off' : 'soft'}
      value={typed}
      onChange={({ target }) => {
        setTyped(target.value)
        startTransition(() => onChange(target.value))
      }}
      onDrop={drop}
      className={classes(
        'ring-inset-focus min-h-40 flex-1 resize-none border-y bg-card px-4 py-3 font-mono text-xs leading-5 sm:px-6 pointer-coarse:text-lg',
        hasProblem && 'border-destructive',
      )}
    />
  )
}

/** Has the text changed as somebody wishes, says what has changed, and leads back. */
function TemplateWish({ draft }: { draft: TemplateDraft }) {
  const { t } = useTranslation('papers')
  const { ask, answer, stepBack, values, isConverting } = draft
  const [wish, setWish] = useState('')
  const send = async () => {
    const instruction = wish.trim()
    if (!instruction || ask.isPending) return
    await ask.mutateAsync({ instruction }).then(
      () => setWish(''),
      () => undefined,
    )
  }
  return (
    <section aria-label={t('ai.title', 'Changes by AI')} className="px-4 py-3 sm:px-6">
      {answer && answer.lost.length > 0 && (
        <div role="alert" className="mb-3 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          <p>{t('ai.lost', 'The answer leaves out {{names}}', { names: answer.lost.join(comma()) })}</p>
          <p className="mt-2 flex flex-wrap gap-2">
            <Button size="sm" onClick={answer.refuse}>
              {t('ai.keepMine', 'Keep my text')}
            </Button>
            <Button size="sm" variant="ghost" onClick={answer.take}>
              {t('ai.takeAnyway', 'Use it anyway')}
            </Button>
          </p>
        </div>
      )}
      {answer && answer.passages.length > 0 && (
        <ul
          aria-label={t('ai.changed', 'What has changed')}
          className="mb-3 max-h-32 overflow-y-auto rounded-md border text-xs"
        >
          {answer.passages.slice(0, 60).map(({ text, isNew }, index) => (
            <li
              key={index}
              className={classes(
                'px-2.5 py-1',
                isNew ? 'bg-green-soft text-green-text' : 'text-muted-foreground line-through',
              )}
            >
              {text}
            </li>
          ))}
        </ul>
      )}
      <form
        className="flex items-end gap-2"
        onSubmit={(event) => {
          event.preventDefault()
          void send()
        }}
      >
        <div className="min-w-0 flex-1">
          <TextField
            hideLabel
            label={t('ai.wish', 'What should change?')}
            placeholder={
              values.text.trim()
                ? t('ai.example', 'Add a clause on late payment')
                : t('ai.firstExample', 'A proposal for hotels, with a section on delivery')
            }
            autoComplete="off"
            maxLength={4000}
            value={wish}
            onChange={setWish}
          />
        </div>
        {stepBack && (
          <Button icon={Undo2} onClick={stepBack}>
            {t('ai.stepBack', 'Step back')}
          </Button>
        )}
        <Button type="submit" icon={Sparkles} loading={isConverting || ask.isPending} disabled={!wish.trim()}>
          {t('ai.ask', 'Ask AI')}
        </Button>
      </form>
    </section>
  )
}
