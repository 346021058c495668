import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { ContactPicker } from '~/modules/growth/services/ContactPicker'
import type { ProposalControl } from './useProposalForm'

/** Who gets the offer. */
export function CustomerPickers({ control: { form, change } }: { control: ProposalControl }) {
  const { t } = useTranslation('crm')
  return (
    <>
      <CompanyPicker label={t('company', 'Company')} value={form.company} onChange={(company) => change({ company })} />
      <ContactPicker
        label={t('contact', 'Contact')}
        value={form.contact}
        onChange={(contact) => change({ contact })}
        companyId={form.company?.value}
        onCompany={(company) => change({ company })}
      />
    </>
  )
}
