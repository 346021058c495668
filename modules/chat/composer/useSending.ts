import { comma } from '~/packages/core/languages/comma'
import { useRef, useState } from 'react'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { readField } from './fieldText'
import { useFilesToSend } from './useFilesToSend'
import type { ChangeFiles } from './useMessageFiles'

export type ChatCommand = 'meet' | 'ticket'
type Message = [content: string, files: File[], attachments?: Attachment[], remindAt?: Date]

/** Who takes what was written. */
export type Receivers = {
  onSend: (...message: Message) => void
  /** Keeps the message for a later time. Where that fails it stays in the field. */
  onSendLater?: (at: Date, ...message: Message) => Promise<boolean>
  /** What a command asks for that is more than a message, with the words after it. */
  onCommand?: (command: ChatCommand, words: string) => void
}

type Written = Receivers & {
  files: File[]
  setFiles: ChangeFiles
  field: HTMLElement | null
  clear: () => void
  /** When the message is to come back to whoever writes it. */
  remindAt?: Date
  isEdit: boolean
}

/** Hands a message over, now or for later, or does what its command says. */
export function useSending({
  files,
  setFiles,
  field,
  clear,
  remindAt,
  isEdit,
  onSend,
  onSendLater,
  onCommand,
}: Written) {
  const { t } = useTranslation('chat')
  const filesToSend = useFilesToSend()
  /** What a GIF is looked for by. */
  const [gif, setGif] = useState<{ query: string; at?: Date }>()
  const hand = async (at: Date | undefined, ...parts: Message) => {
    if (at && onSendLater) return onSendLater(at, ...parts)
    onSend(...parts)
    return true
  }
  /** Files of a scheduled message take their time. Meanwhile it isn't sent a second time. */
  const isHanding = useRef(false)
  const send = async (at?: Date) => {
    if (!field || isHanding.current) return
    const text = readField(field).trim()
    if (!text && files.length === 0) return
    const [isGif, query = ''] = /^\/giphy\b\s*(.*)$/is.exec(text) ?? []
    if (isGif !== undefined && buildSettings.gifKey && !isEdit) {
      clear()
      return setGif({ query, at })
    }
    const [isCommand, command, words = ''] = /^\/(meet|ticket)(?:\s+(.*))?$/is.exec(text) ?? []
    if (isCommand !== undefined && onCommand) {
      clear()
      return onCommand(command?.toLowerCase() as ChatCommand, words)
    }
    const sent = await filesToSend(files)
    if (!sent) return
    // The text stays where nothing of what it was about goes out.
    if (files.length > 0 && sent.length === 0) {
      setFiles([])
      const names = files.map(({ name }) => name).join(comma())
      return showToast({ kind: 'error', title: t('filesRefused', '{{names}} was not sent', { names }) })
    }
    isHanding.current = true
    const isTaken = await hand(at, text, sent, undefined, remindAt).finally(() => (isHanding.current = false))
    if (!isTaken) return
    // What was written or added meanwhile stays.
    setFiles((now) => now.filter((file) => !files.includes(file)))
    if (readField(field).trim() === text) clear()
    field.focus()
  }
  return { send, hand, gif, setGif }
}
