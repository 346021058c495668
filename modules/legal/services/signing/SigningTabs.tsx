import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SigningColors } from './useBrandColorVariables'
import { Tabs } from '~/shared/ui/Tabs'

const addresses = { envelopes: '/ops/autosign/envelopes', links: '/ops/autosign/links' }

/** What goes to people by name, and what everybody signs who has the address. */
export function SigningTabs({ value }: { value: keyof typeof addresses }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  return (
    <>
      <SigningColors />
      <Tabs
        isPageWide
        label={t('nav:sign', 'Sign')}
        value={value}
        onChange={(next) => void navigate(addresses[next])}
        tabs={[
          { value: 'envelopes', label: t('envelopes', 'Envelopes') },
          { value: 'links', label: t('signLinks', 'SignLinks') },
        ]}
      />
    </>
  )
}
