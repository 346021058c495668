import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { dnsProviderGuides, guideOf, type DnsProvider } from './dnsProviderGuides'

const providers = Object.keys(dnsProviderGuides) as DnsProvider[]
const none: DnsProvider | null = null

/** The way to the records of a domain, at whoever manages it. */
export function DnsGuide() {
  const { t } = useTranslation('dnsGuides')
  const [provider, setProvider] = usePersistedState<DnsProvider | null>('zorvex:dns_provider', none)
  const guide = provider && guideOf(provider)
  return (
    <div className="px-4 pt-3">
      <Select
        label={t('where', 'Where do you manage the domain?')}
        value={provider}
        onChange={setProvider}
        placeholder={t('choose', 'Choose to see the steps there')}
        options={providers.map((value) => {
          const { name, logo } = guideOf(value)
          return { value, label: value === 'other' ? t('otherProvider', 'Other Provider') : name, mark: logo }
        })}
      />
      {guide && (
        <ol className="mt-3 grid list-decimal gap-1 ps-5 text-sm">
          {guide.steps.map(({ key, english }) => (
            <li key={key}>{t(key, english)}</li>
          ))}
        </ol>
      )}
      {guide?.help && (
        <a
          href={guide.help}
          target="_blank"
          rel="noopener noreferrer"
          className="mt-2 inline-block text-sm text-primary-text hover:underline"
        >
          {t('help', 'How {{name}} explains it', { name: guide.name })}
        </a>
      )}
    </div>
  )
}
