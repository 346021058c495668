/*
 * Holds one conversation in React state and lets one answer run at a time. `send` adds the
 * question and streams the answer into the last message. The controller in `running` marks that a
 * request is under way, and stopping or unmounting aborts it.
 */
import { useEffect, useRef, useState } from 'react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useUserId } from '~/packages/core/identity/useUserId'
import { startSignIn } from '~/packages/core/identity/startSignIn'
import { type SheetChatMessage, streamSheetChat } from './askAboutSheet'
import { describeCells } from './sheetContext'

/** The sign that stands before what went wrong. */
const warning = '\u26A0\uFE0F'

/** A conversation about the sheet. The sheet itself never changes by it. */
export function useSheetChat() {
  const { book } = useSheetEditor()
  const userId = useUserId()
  const [messages, setMessages] = useState<SheetChatMessage[]>([])
  const [isBusy, setBusy] = useState(false)
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [])

  async function send(question: string): Promise<void> {
    const content = question.trim()
    // The ref changes at once, while `isBusy` is only current after the next render, so a quick
    // second call is stopped here.
    if (!content || running.current) return
    if (!userId) {
      startSignIn()
      return
    }
    const asked: SheetChatMessage[] = [...messages, { role: 'user', content }]
    const controller = new AbortController()
    running.current = controller
    setMessages(asked)
    setBusy(true)
    let answer = ''
    const end = () => {
      running.current = undefined
      setBusy(false)
    }
    const fail = (message: string) => {
      // Adds to what stands there now, so that a partly written answer remains above the warning.
      setMessages((now) => [...now, { role: 'assistant', content: `${warning} ${message}` }])
      end()
    }
    // The cells are described anew for each question, so changes and another selection since the
    // last one count.
    await streamSheetChat({
      messages: asked,
      cellContext: describeCells(book),
      signal: controller.signal,
      onChunk(piece) {
        answer += piece
        // Starts from `asked` each time, so the longer answer takes the place of the shorter one.
        setMessages([...asked, { role: 'assistant', content: answer }])
      },
      onDone: end,
      onError: fail,
    })
  }
  return { messages, isBusy, send, stop: () => running.current?.abort() }
}
