import { useEffect, useRef, useState } from 'react'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import type { AIChatRequest } from '~/packages/core/ai/chatStyles'

type Stream = { text: string; isStreaming: boolean; error?: Error }

/** One answer of the AI at a time, as it is written. What is there stays when it is stopped or breaks off. */
export function useAiTextStream() {
  const [stream, setStream] = useState<Stream>({ text: '', isStreaming: false })
  const running = useRef<AbortController>(undefined)

  const abort = () => {
    running.current?.abort()
    running.current = undefined
    setStream((now) => ({ ...now, isStreaming: false }))
  }
  const reset = () => {
    abort()
    setStream({ text: '', isStreaming: false })
  }
  async function read(request: AIChatRequest, controller: AbortController): Promise<void> {
    const isCurrent = () => running.current === controller
    let text = ''
    let error: Error | undefined
    try {
      for await (const piece of createAIGatewayClient().stream({
        feature: 'write-document',
        ...request,
        signal: controller.signal,
      })) {
        text += piece
        if (isCurrent()) setStream({ text, isStreaming: true })
      }
    } catch (problem) {
      error = problem instanceof Error ? problem : new Error(String(problem))
    }
    if (!isCurrent()) return
    running.current = undefined
    setStream({ text, isStreaming: false, ...(error?.name !== 'AbortError' && { error }) })
  }
  const send = (request: AIChatRequest) => {
    running.current?.abort()
    const controller = new AbortController()
    running.current = controller
    setStream({ text: '', isStreaming: true })
    void read(request, controller)
  }
  useEffect(() => () => running.current?.abort(), [])
  return { ...stream, send, abort, reset }
}
