import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { useCaller } from '~/shared/records/useCaller'
import { Property } from '~/shared/ui/Property'
import { RecordLink } from '~/shared/ui/RecordLink'
import { companyAddress } from './company'
import { CompanyPicker } from './CompanyPicker'
import { companyOption, pickedCompanyId } from './pickedCompany'

type Props = {
  company: Parameters<typeof companyOption>[0]
  save?: (companyId: string | null) => Promise<unknown>
}

/** The company that a record belongs to, on the page of that record. */
export function CompanyProperty({ company, save }: Props) {
  const { t } = useTranslation('crm')
  const caller = useCaller()
  return (
    <Property
      isKey
      label={t('company', 'Company')}
      value={companyOption(company)}
      isLink={Boolean(company)}
      savesAtOnce
      onSave={save && ((picked) => saveOutcome(pickedCompanyId(picked, caller()).then(save)))}
      show={(picked) =>
        picked && (
          <RecordLink name={picked.label} href={companyAddress(picked.value)} url={picked.face?.url} shape="square" />
        )
      }
      edit={(field) => <CompanyPicker {...field} />}
    />
  )
}
