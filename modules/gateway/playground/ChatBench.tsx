/*
 * Sends one question, with files if there are some, and shows the answer while it grows. The
 * choice in the model list decides the path: a model goes through streamChatCompletion and
 * readChatAnswer, the knowledge entry through streamRagChat and its handlers. Both add their text
 * to the same `answer`, and both run inside attempt.run, whose state Bench displays. Each question
 * stands alone, as earlier ones are not sent along. ChosenFiles and the send button judge files by
 * the same refusalOfFile, so a file marked red is also one that holds back sending.
 */
import { FileText, Paperclip, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { chatStyleOf, defaultModel } from '~/packages/core/ai/chatStyles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { PasswordField } from '~/shared/ui/PasswordField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { readChatAnswer, type TokenUsage } from '~/modules/gateway/client/chatAnswer'
import { modelFileAccept, modelFileTypeLabels, modelMaxFileSizeMb } from '~/modules/gateway/client/fileRules'
import { streamChatCompletion, streamRagChat } from '~/modules/gateway/client/gatewayClient'
import { Bench } from './Bench'
import { partOfFile, refusalOfFile } from './fileParts'
import type { BenchProps } from './models'
import { TokenUsageBar } from './TokenUsageBar'
import { useAttempt } from './useAttempt'

/** In the list of models: not one of them, but what a workspace knows. */
const knowledge = 'knowledge'

/** A question to a model, or to the knowledge of a workspace, whose answer arrives word by word. */
export function ChatBench({ settings }: BenchProps) {
  const { t, i18n } = useTranslation('gateway')
  const attempt = useAttempt()
  const chooser = useRef<HTMLInputElement>(null)
  const [model, setModel] = useState<string>(defaultModel)
  const [key, setKey] = useState('')
  const [question, setQuestion] = useState(() =>
    t(
      'examples.question',
      'Name three glazes that hold at 1,240 degrees, and say in one line each what they look like.',
    ),
  )
  const [files, setFiles] = useState<File[]>([])
  const [answer, setAnswer] = useState('')
  const [usage, setUsage] = useState<TokenUsage>()
  const isKnowledge = model === knowledge
  // The default entry is not a model name, so the file rules are asked about the model that the
  // settings name for it. Before the settings are there, this is an empty string.
  const known = model === defaultModel ? (settings?.model ?? '') : model
  // Knowledge takes no files. They stay in `files` meanwhile, so they are back when a model is
  // chosen again.
  const sent = isKnowledge ? [] : files

  const ask = () =>
    attempt.run(
      async (signal) => {
        // Pieces are appended below, so without this a second answer would be glued to the first.
        setAnswer('')
        setUsage(undefined)
        if (isKnowledge) {
          // The handler only gathers errors. Throwing the first one after the stream has ended
          // makes this callback fail, which is how attempt.run gets to know of it; text that came
          // before stays in view.
          const problems: Error[] = []
          const handlers = {
            onChunk: (text: string) => setAnswer((before) => before + text),
            onDone: () => {},
            onError: (error: Error) => void problems.push(error),
          }
          await streamRagChat(key.trim(), question, handlers, signal)
          if (problems[0]) throw problems[0]
          return
        }
        // Files are read side by side but keep their order. If one cannot be read, the whole
        // attempt fails before anything is sent.
        const parts = await Promise.all(sent.map((file) => partOfFile(file, chatStyleOf(model))))
        // Without files the content is the bare question. With two files it is a list of three
        // parts, the question last.
        const content = parts.length > 0 ? [...parts, { type: 'text', text: question }] : question
        // The style comes back together with the body, and readChatAnswer needs both to read the
        // stream.
        const { body, style } = await streamChatCompletion({ model, messages: [{ role: 'user', content }] }, signal)
        for await (const { text, usage: counted } of readChatAnswer(body, style)) {
          if (text) setAnswer((before) => before + text)
          // Text is added up, but a count replaces the one before it, so the last count to arrive
          // is the one shown.
          if (counted) setUsage(counted)
        }
      },
      { begins: 'streaming', ends: 'complete' },
    )

  return (
    <Bench
      attempt={attempt}
      action={t('playground.ask', 'Ask')}
      onSubmit={() => void ask()}
      rests={!question.trim() || sent.some((file) => refusalOfFile(file, known))}
      copied={answer}
      foot={usage ? <TokenUsageBar usage={usage} /> : null}
      beside={
        !isKnowledge && (
          <>
            <input
              ref={chooser}
              type="file"
              multiple
              hidden
              accept={modelFileAccept(known)}
              onChange={({ target }) => {
                // Copied into an array at once, because the browser's file list is emptied when
                // the value is reset below.
                const chosen = [...(target.files ?? [])]
                setFiles((before) => [...before, ...chosen])
                // An input reports only a change. Without the reset, choosing a file again after
                // removing it would do nothing.
                target.value = ''
              }}
            />
            <Button variant="ghost" icon={Paperclip} onClick={() => chooser.current?.click()}>
              {t('playground.attach', 'Attach a file')}
            </Button>
          </>
        )
      }
      fields={
        <>
          <Select
            label={t('playground.model', 'Model')}
            help={
              isKnowledge
                ? t('playground.knowledgeHelp', 'Answers from the documents of a workspace')
                : t('playground.reads', 'Reads {{kinds}}', {
                    kinds: new Intl.ListFormat(i18n.language).format(
                      modelFileTypeLabels(known).with(0, t('playground.images', 'Images')),
                    ),
                  })
            }
            options={[
              { value: defaultModel, label: t('playground.usual', 'Default'), note: settings?.model },
              ...(settings?.models ?? [])
                .filter(({ id, kind }) => kind === 'chat' && id !== settings?.model)
                .map(({ id }) => ({ value: id, label: id })),
              { value: knowledge, label: t('playground.knowledge', 'Knowledge of a workspace') },
            ]}
            value={model}
            onChange={setModel}
          />
          {isKnowledge && (
            <PasswordField
              label={t('playground.key', 'Service token')}
              help={t(
                'playground.keyHelp',
                'One that gives access to knowledge. Without it, your own workspace is searched',
              )}
              value={key}
              onChange={setKey}
            />
          )}
          <Textarea label={t('playground.question', 'Question')} rows={8} value={question} onChange={setQuestion} />
          <ChosenFiles
            files={sent}
            model={known}
            onRemove={(at) => setFiles((before) => before.filter((_, one) => one !== at))}
          />
        </>
      }
    >
      <div aria-live="polite">
        <MarkdownText text={answer} />
      </div>
    </Bench>
  )
}

/**
 * Removal goes by position, since the same file may be attached twice and a name would not tell
 * the two apart.
 */
type ChosenProps = { files: File[]; model: string; onRemove: (at: number) => void }

function ChosenFiles({ files, model, onRemove }: ChosenProps) {
  const { t, i18n } = useTranslation('gateway')
  if (files.length === 0) return null
  // Gives the words for a refusal, or a falsy value where the file is accepted. Each refusal other
  // than 'size' is told as a kind that the model does not read.
  const reasonOf = (file: File) => {
    const reason = refusalOfFile(file, model)
    if (reason === 'size') return t('files.large', 'Larger than {{number}} MB', { number: modelMaxFileSizeMb(model) })
    return reason && t('files.kind', 'This model does not read such files')
  }
  return (
    <ul className="grid gap-2">
      {files.map((file, at) => {
        // Worked out on each render, so switching the model judges the files already attached
        // anew. The one value decides both the colour and the line of text.
        const reason = reasonOf(file)
        return (
          <li
            key={`${at} ${file.name}`}
            className={classes(
              'flex items-center gap-2.5 rounded-md px-3 py-2 text-sm',
              reason ? 'bg-red-soft text-red-text' : 'bg-muted',
            )}
          >
            <FileText size={16} className="shrink-0" aria-hidden />
            <span className="min-w-0 flex-1">
              <span className="block truncate">{file.name}</span>
              {reason && <span className="block text-xs">{reason}</span>}
            </span>
            <span className="text-xs whitespace-nowrap">{writeBytes(file.size, i18n.language)}</span>
            <IconButton
              size="xs"
              icon={X}
              label={t('files.remove', 'Remove {{name}}', { name: file.name })}
              onClick={() => onRemove(at)}
            />
          </li>
        )
      })}
    </ul>
  )
}
