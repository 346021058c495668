/*
 * Tries the microphone before a call and turns a failure into words for the person. It answers
 * with a result instead of throwing, so callers must look at ok.
 */
import type { Translate } from '~/packages/core/translations'

const refusals = ['NotAllowedError', 'PermissionDeniedError']

/** Whether a call would be heard. The microphone does not stay open. */
export async function checkMicrophoneAccess(t: Translate): Promise<{ ok: true } | { ok: false; error: string }> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    // Opening the stream was the whole test. Unstopped tracks would hold the microphone and keep
    // the browser's recording sign on.
    for (const track of stream.getTracks()) track.stop()
    return { ok: true }
  } catch (error) {
    // A missing mediaDevices object also lands here, as a TypeError, and is told as a general
    // microphone error. Anything thrown that is no Error leaves both words empty and gets the
    // fallback text.
    const { name = '', message = '' } = error instanceof Error ? error : {}
    if (refusals.includes(name) || message.includes('Permission denied'))
      return {
        ok: false,
        error: t(
          'calls:phone.microphoneRefused',
          'The browser may not use your microphone. Click the icon beside the address, allow the microphone, and call again.',
        ),
      }
    const words = message || t('calls:phone.noMicrophone', 'Could not access microphone')
    return { ok: false, error: t('calls:phone.microphoneError', 'Microphone error: {{message}}', { message: words }) }
  }
}
