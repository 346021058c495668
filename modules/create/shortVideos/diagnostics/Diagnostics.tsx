import { queryOptions, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { browserRecogniser } from '~/modules/meetings/services/words/browserSpeech'
import { fileSize } from '~/shared/files/fileSize'
import { Moment } from '~/shared/ui/Moment'
import { Skeleton } from '~/shared/ui/Skeleton'
import { readProblems } from './problems'

const kinds = ['video/mp4', 'video/webm;codecs=h264,opus', 'video/webm;codecs=vp9,opus', 'video/webm']

const deviceQuery = queryOptions({
  queryKey: ['short-video-device'],
  queryFn: async () => {
    const { canEncodeAudio, canEncodeVideo } = await import('mediabunny')
    const [devices, storage, hasH264, hasAac] = await Promise.all([
      navigator.mediaDevices?.enumerateDevices().catch(() => []) ?? [],
      navigator.storage?.estimate().catch(() => undefined),
      canEncodeVideo('avc').catch(() => false),
      canEncodeAudio('aac').catch(() => false),
    ])
    return {
      cameras: devices.filter(({ kind }) => kind === 'videoinput').length,
      microphones: devices.filter(({ kind }) => kind === 'audioinput').length,
      recorded: typeof MediaRecorder === 'undefined' ? [] : kinds.filter((kind) => MediaRecorder.isTypeSupported(kind)),
      written: [hasH264 && 'H.264', hasAac && 'AAC'].filter((name) => name !== false),
      storage,
    }
  },
  networkMode: 'always',
  staleTime: 0,
})

/** What this browser and device can do for short videos, and what went wrong with the coach here. */
export function Diagnostics() {
  const { t, i18n } = useTranslation('glinto')
  const { data } = useQuery(deviceQuery)
  const problems = readProblems()
  if (!data) return <Skeleton size="panel" />
  const { cameras, microphones, recorded, written, storage } = data
  const none = t('diagnostics.none', 'None')
  const size = (bytes = 0) => fileSize(bytes, i18n.language)
  const facts = [
    [
      t('diagnostics.camera', 'Camera and microphone'),
      t('diagnostics.devices', '{{cameras}} cameras, {{microphones}} microphones', { cameras, microphones }),
    ],
    [t('diagnostics.records', 'Records as'), recorded.join(' · ') || none],
    [t('diagnostics.writes', 'Writes videos with'), written.join(', ') || none],
    [
      t('diagnostics.speech', 'Writes down speech'),
      browserRecogniser() ? t('diagnostics.byBrowser', 'In the browser') : t('diagnostics.byServer', 'On the server'),
    ],
    [
      t('diagnostics.storage', 'Room for videos'),
      storage
        ? t('diagnostics.used', '{{used}} of {{all}} used', { used: size(storage.usage), all: size(storage.quota) })
        : none,
    ],
    [t('diagnostics.browser', 'Browser'), navigator.userAgent],
  ]
  return (
    <section aria-labelledby="short-video-diagnostics" className="grid gap-4 border-t pt-6">
      <h3 id="short-video-diagnostics" className="heading text-lg">
        {t('diagnostics.title', 'Diagnostics')}
      </h3>
      <dl className="grid gap-x-4 gap-y-2 text-sm sm:grid-cols-[12rem_1fr]">
        {facts.map(([name, value]) => (
          <div key={name} className="contents">
            <dt className="text-muted-foreground">{name}</dt>
            <dd className="wrap-anywhere">{value}</dd>
          </div>
        ))}
      </dl>
      <h4 className="text-sm font-semibold">{t('diagnostics.problems', 'Last errors of the coach')}</h4>
      {problems.length === 0 ? (
        <p className="text-sm text-muted-foreground">{t('diagnostics.noProblems', 'None in this browser')}</p>
      ) : (
        <ul className="divide-y border-y text-sm">
          {problems.map(({ at, what, words }) => (
            <li key={`${at} ${what}`} className="grid gap-0.5 py-2">
              <span className="flex justify-between gap-3">
                <span className="font-medium">{what}</span>
                <span className="text-subtle-foreground">
                  <Moment value={at} />
                </span>
              </span>
              <span className="wrap-anywhere text-muted-foreground">{words}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
