import { useTranslation } from '~/packages/core/languages/useTranslation'

const named = 3

type Props = { names: string[]; recording: string[]; filming: string[] }

/** Who is writing, speaking or filming just now. Its place is kept, so that nothing moves. */
export function TypingLine({ names, recording, filming }: Props) {
  const { t, i18n } = useTranslation('chat')
  const others = names.length - named
  const more = t('othersTyping', {
    count: others,
    defaultValue_one: '{{count}} other',
    defaultValue_other: '{{count}} others',
  })
  const all = new Intl.ListFormat(i18n.language).format([...names.slice(0, named), ...(others > 0 ? [more] : [])])
  return (
    <p aria-live="polite" className="h-5 truncate px-3 pt-0.5 text-xs text-muted-foreground">
      {recording.length > 0 &&
        t('recordingNow', {
          count: recording.length,
          names: new Intl.ListFormat(i18n.language).format(recording),
          defaultValue_one: '{{names}} is recording a voice message',
          defaultValue_other: '{{names}} are recording a voice message',
        })}
      {recording.length === 0 &&
        filming.length > 0 &&
        t('filmingNow', {
          count: filming.length,
          names: new Intl.ListFormat(i18n.language).format(filming),
          defaultValue_one: '{{names}} is recording a video',
          defaultValue_other: '{{names}} are recording a video',
        })}
      {recording.length + filming.length === 0 &&
        names.length > 0 &&
        t('typing', {
          count: names.length,
          names: all,
          defaultValue_one: '{{names}} is typing',
          defaultValue_other: '{{names}} are typing',
        })}
    </p>
  )
}
