import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyPicker } from '~/shared/customers/CompanyPicker'
import { onlyContact } from '~/shared/customers/findContacts'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import type { ProposalControl } from './useProposalForm'

/** Who gets the offer. */
export function CustomerPickers({ control: { form, change } }: { control: ProposalControl }) {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const choose = async (company: Option | null) => {
    change({ company })
    const contact = company && !form.contact && (await onlyContact(workspaceId, company.value))
    if (contact) change({ contact })
  }
  return (
    <>
      <CompanyPicker
        label={t('company', 'Company')}
        value={form.company}
        onChange={(company) => void choose(company)}
      />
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
