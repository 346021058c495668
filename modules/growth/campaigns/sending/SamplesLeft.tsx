import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Campaign } from '~/modules/growth/campaigns/campaignsData'
import type { SampleLeft } from '~/shared/builder/samplesLeft'

type Props = { campaign: Campaign; left: SampleLeft[] }

/** What still stands in the mail as its blocks brought it, with the way to where it is written. */
export function SamplesLeft({ campaign: { id, design_id }, left }: Props) {
  const { t, i18n } = useTranslation('marketing')
  if (left.length === 0) return null
  const named = (kind: SampleLeft['kind']) => {
    const words = left.flatMap((one) => (one.kind === kind ? [`“${one.words}”`] : []))
    return new Intl.ListFormat(i18n.language).format([...new Set(words)].slice(0, 5))
  }
  const [links, words] = [named('link'), named('words')]
  const edit = design_id ? `/create/email-editor?design=${design_id}` : `/marketing/campaigns/${id}/edit`
  return (
    <div className="mt-3 grid gap-1 text-sm">
      {links && (
        <p role="alert" className="text-red-text">
          {t('samples.links', 'These links lead nowhere yet: {{names}}', { names: links })}
        </p>
      )}
      {words && (
        <p className="text-amber-text">
          {t('samples.words', 'Still as the blocks brought it: {{names}}', { names: words })}
        </p>
      )}
      {left.some(({ kind }) => kind === 'picture') && (
        <p className="text-amber-text">{t('samples.pictures', 'A grey picture still waits for a real one.')}</p>
      )}
      <p>
        <Link to={edit} className="text-primary-text hover:underline">
          {t('samples.edit', 'Change the mail')}
        </Link>
      </p>
    </div>
  )
}
