import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeBackendError, raised } from '~/packages/db/backendError'
import { textOf } from '~/packages/core/markup/textOf'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { assistedBody, type AssistAnswer, type AssistChoice, type ComposerAssist } from './composedMail'
import type { MarkedText } from './markedText'

type Written = { subject: string; body: string }

export type AssistProposal = AssistAnswer & {
  choice: AssistChoice
  html: string
  /** The marked text that it would replace. */
  marked?: MarkedText
  /** The whole text as it was when this was asked for. */
  of: string
}

type Options = {
  assist: ComposerAssist | undefined
  editor: Editor | undefined
  mail: Written
  onChange: (mail: Written) => void
}

/** What AI proposes for a mail. It enters the text only when the person takes it, and one step brings the old one back. */
export function useAssistance({ assist, editor, mail, onChange }: Options) {
  const { t } = useTranslation('writing')
  const [proposal, setProposal] = useState<AssistProposal>()
  const [isWriting, setWriting] = useState(false)
  const [before, setBefore] = useState<Written>()
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [])

  const stop = () => {
    running.current?.abort()
    running.current = undefined
    setWriting(false)
  }
  const drop = () => {
    proposal?.marked?.forget()
    setProposal(undefined)
  }
  const run = async (choice: AssistChoice, again?: MarkedText) => {
    if (!assist) return
    stop()
    const own = new AbortController()
    running.current = own
    setWriting(true)
    if (!again) drop()
    // The text framework is there by then.
    const marked =
      again ?? (choice.mode === 'edit' && editor ? (await import('./markedText')).markedText(editor) : undefined)
    try {
      const currentBody = marked?.html ?? mail.body
      const answer = await assist.run({ ...choice, currentSubject: mail.subject, currentBody }, own.signal)
      if (own.signal.aborted) return marked?.forget()
      setProposal({ ...answer, choice, marked, html: assistedBody(answer.body), of: mail.body })
    } catch (error) {
      marked?.forget()
      if (own.signal.aborted) return
      setProposal(undefined)
      // What was refused, as without a provider, would be refused again.
      const isRefused = normalizeBackendError(error).code === raised
      showToast({
        kind: isRefused ? 'info' : 'error',
        title: isRefused ? failureText(error) : t('composer.ai.failed', 'AI assist failed. Please try again.'),
        text: t('composer.ai.unchanged', 'Your text is unchanged.'),
      })
    }
    if (running.current === own) stop()
  }
  const begin = useEffectEvent(() => {
    if (assist?.first) void run(assist.first)
  })
  useEffect(() => {
    const timer = setTimeout(begin)
    return () => clearTimeout(timer)
  }, [])

  const take = () => {
    if (!proposal) return
    const { choice, html, marked, of, subject } = proposal
    const { body } = mail
    setProposal(undefined)
    if (marked) marked.replace(html)
    else {
      const isEmpty = textOf(body) === ''
      // What was typed is replaced only where it is what was to be edited.
      const isReplaced = isEmpty || (choice.mode === 'edit' && body === of)
      onChange({ subject: mail.subject.trim() ? mail.subject : (subject ?? ''), body: isReplaced ? html : body + html })
      editor?.commands.focus(isEmpty ? 'start' : 'end')
    }
    setBefore(mail)
  }
  const undo = () => {
    if (before) onChange(before)
    setBefore(undefined)
  }
  return {
    proposal,
    isWriting,
    run: (choice: AssistChoice) => void run(choice),
    again: () => proposal && void run(proposal.choice, proposal.marked),
    stop,
    take,
    drop,
    undo: before && undo,
    /** Once the person has written on there is nothing to bring back by this; the undo of the text still does. */
    writeOn: () => setBefore(undefined),
  }
}

export type Assistance = ReturnType<typeof useAssistance>
