import { useTranslation } from '~/packages/core/languages/useTranslation'
import { howToAllow } from '~/modules/meetings/services/devices/deviceWords'
import { blurBackground } from '~/modules/meetings/services/media/captureDevices'
import type { MediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { showToast } from '~/shared/ui/showToast'
import { currentCall } from './callState'
import { callActions } from './runningCall'

/** Takes over in the call what was chosen in the dialog. */
async function takeOver(changes: Partial<MediaDevicePreferences>): Promise<void> {
  const camera = currentCall().own.video
  if (changes.selectedSpeakerId) callActions.useSpeaker(changes.selectedSpeakerId)
  if (changes.selectedMicrophoneId) await callActions.useMicrophone(changes.selectedMicrophoneId)
  if (changes.selectedCameraId) await callActions.useCamera(changes.selectedCameraId)
  if (changes.blurBackground !== undefined && camera) await blurBackground(camera, changes.blurBackground)
}

/** Turns the microphone, the camera and the shared screen on and off, and tells how to allow what the browser refuses. */
export function useCallDevices() {
  const { t } = useTranslation('meeting')
  const act = async (title: string, tryOut: () => Promise<unknown> | undefined) => {
    try {
      await tryOut()
    } catch (error) {
      const isRefused = error instanceof Error && error.name === 'NotAllowedError'
      showToast({
        kind: 'error',
        title,
        text: isRefused ? howToAllow(t) : t('deviceBusy', 'Another program may be using it.'),
      })
    }
  }
  return {
    toggleMicrophone() {
      if (currentCall().hasMicrophone) return callActions.toggleMute()
      return act(t('noMicrophone', 'The microphone could not be turned on'), callActions.startMicrophone)
    },
    toggleCamera: () =>
      currentCall().own.video
        ? callActions.stopVideo()
        : act(t('noCamera', 'The camera could not be turned on'), () => callActions.startVideo()),
    async toggleScreen() {
      if (currentCall().own.screen) return callActions.stopScreenShare()
      try {
        await callActions.startScreenShare()
      } catch (error) {
        // Whoever closes the browser's question has changed their mind.
        if (error instanceof Error && error.name === 'NotAllowedError') return
        showToast({ kind: 'error', title: t('noScreen', 'The screen could not be shared') })
      }
    },
    change: (changes: Partial<MediaDevicePreferences>) =>
      act(t('noDevice', 'The device could not be used'), () => takeOver(changes)),
  }
}

export const canShareScreen = (): boolean => 'getDisplayMedia' in (navigator.mediaDevices ?? {})
