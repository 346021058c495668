import { useMutation } from '@tanstack/react-query'
import { Check, Send, Voicemail } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { recordSound } from '~/modules/phones/services/phone/recordSound'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { playTone } from '~/shared/ui/playTone'

const longest = 120_000
type Spoken = { stop: ReturnType<typeof recordSound>; microphone: MediaStream }

/** After a call that nobody answered: what is said after the tone stays with the call. */
export function LeaveMessage({ callId }: { callId: string }) {
  const { t } = useTranslation('calls')
  const spoken = useRef<Spoken>(undefined)
  const isHere = useRef(true)
  const [isSpeaking, setSpeaking] = useState(false)
  const begin = useMutation({
    mutationFn: async () => {
      const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
      playTone(1, { type: 'sine', frequencies: [1000], duration: 0.6 })
      await new Promise((resolve) => setTimeout(resolve, 700))
      if (!isHere.current) return microphone.getTracks().forEach((track) => track.stop())
      spoken.current = { microphone, stop: recordSound(microphone) }
      return setSpeaking(true)
    },
    meta: { failureTitle: t('message.noMicrophone', 'Your microphone could not be used') },
  })
  const send = useMutation({
    mutationFn: async () => {
      const { stop, microphone } = spoken.current!
      const { file, seconds } = await stop()
      for (const track of microphone.getTracks()) track.stop()
      const { error } = await backendClient.functions.invoke(
        `call-recording?call=${callId}&message=${seconds.toFixed(1)}`,
        {
          headers: { 'content-type': file.type },
          body: file,
        },
      )
      // What was said is still there, to be sent again.
      if (error) throw error
      setSpeaking(false)
    },
    meta: { failureTitle: t('message.failed', 'Your message could not be left') },
  })
  const isRecording = isSpeaking && send.isIdle
  useEffect(() => {
    if (!isRecording) return undefined
    const timer = setTimeout(send.mutate, longest)
    return () => clearTimeout(timer)
  }, [isRecording, send.mutate])
  // Whoever closes the phone has thought better of it.
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
      spoken.current?.microphone.getTracks().forEach((track) => track.stop())
    }
  }, [])
  return (
    <div className="flex min-h-14 shrink-0 items-center gap-3 border-b px-4 text-sm">
      {send.isSuccess ? (
        <output className="flex items-center gap-2">
          <Check size={16} className="text-green-text" aria-hidden />
          {t('message.left', 'Your message was left')}
        </output>
      ) : isSpeaking || send.isPending ? (
        <>
          <output className="flex-1">
            {send.isError
              ? t('message.failed', 'Your message could not be left')
              : t('message.speak', 'Speak after the tone')}
          </output>
          <Button variant="primary" icon={Send} loading={send.isPending} onClick={() => send.mutate()}>
            {t('message.send', 'Send')}
          </Button>
        </>
      ) : (
        <Button icon={Voicemail} loading={begin.isPending} onClick={() => begin.mutate()}>
          {t('message.leave', 'Leave a message')}
        </Button>
      )}
    </div>
  )
}
