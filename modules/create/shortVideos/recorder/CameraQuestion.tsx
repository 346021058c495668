import { Camera, CameraOff, Film } from 'lucide-react'
import type { ReactNode } from 'react'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFile } from '~/shared/files/chooseFile'
import type { DeviceFailure } from '~/shared/recording/useDevice'
import { Button } from '~/shared/ui/Button'
import { phonePlatform } from '~/packages/core/boot/phonePlatform'

type NativeSettings = {
  openAndroid: (page: { option: 'application_details' }) => Promise<unknown>
  openIOS: (page: { option: 'app' }) => Promise<unknown>
}

/** Leads to where the phone lets its application use the camera. False where there is no such place. */
async function openNativeSettings(): Promise<boolean> {
  const settings = isNativeShell() ? nativePlugin<NativeSettings>('NativeSettings') : undefined
  if (!settings) return false
  try {
    if (phonePlatform() === 'android') await settings.openAndroid({ option: 'application_details' })
    else await settings.openIOS({ option: 'app' })
    return true
  } catch (error) {
    console.warn('[permissions]', error)
    return false
  }
}

type Props = {
  failure: DeviceFailure | undefined
  isOpening: boolean
  onAllow: () => void
  onFilm: (film: File) => void
}

/** Stands in the place of the picture until there is one: why the camera is asked for, or what keeps it away. */
export function CameraQuestion({ failure, isOpening, onAllow, onFilm }: Props) {
  const { t } = useTranslation('glinto')
  const choose = (
    <Button size="lg" icon={Film} onClick={() => chooseFile('video/*', onFilm)}>
      {t('recorder.chooseFilm', 'Choose a video')}
    </Button>
  )
  if (failure === 'missing')
    return (
      <Place icon={<CameraOff size={28} strokeWidth={1.5} aria-hidden />} isProblem>
        <p>
          {t(
            'recorder.missing',
            'No camera with a microphone was found on this device. You can use a video you already have.',
          )}
        </p>
        {choose}
      </Place>
    )
  const openSettings = async () => {
    if (!(await openNativeSettings())) onAllow()
  }
  if (failure)
    return (
      <Place icon={<CameraOff size={28} strokeWidth={1.5} aria-hidden />} isProblem>
        <p>
          {failure === 'busy'
            ? t('recorder.busy', 'Another program is using the camera or the microphone. Close it, then try again.')
            : isNativeShell()
              ? t(
                  'recorder.refusedApp',
                  'The camera is switched off for this app. Allow camera and microphone in its settings.',
                )
              : t(
                  'recorder.refused',
                  'The browser blocks the camera and microphone for this page. Click the icon at the start of the address bar, allow both, then try again.',
                )}
        </p>
        <Button size="lg" variant="primary" onClick={() => void openSettings()}>
          {failure === 'refused' && isNativeShell()
            ? t('recorder.openSettings', 'Open settings')
            : t('common:tryAgain', 'Try again')}
        </Button>
        {choose}
      </Place>
    )
  return (
    <Place icon={<Camera size={28} strokeWidth={1.5} aria-hidden />}>
      <p>
        {t(
          'recorder.why',
          'Camera and microphone record you while you read your script. Only you see the video until you share it.',
        )}
      </p>
      <Button size="lg" variant="primary" icon={Camera} loading={isOpening} onClick={onAllow}>
        {t('recorder.allow', 'Allow camera')}
      </Button>
    </Place>
  )
}

const Place = ({ icon, isProblem, children }: { icon: ReactNode; isProblem?: boolean; children: ReactNode }) => (
  <div
    role={isProblem ? 'alert' : undefined}
    className="absolute inset-0 flex flex-col items-center justify-center gap-4 bg-card px-8 text-center text-base text-muted-foreground"
  >
    {icon}
    {children}
  </div>
)
