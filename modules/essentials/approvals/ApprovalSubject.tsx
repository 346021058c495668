import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { approvalSubject, approvalTypeLabel, type Approval } from '~/modules/essentials/services/approvals'

/** Kinds of records under the names that the search has for them. */
const recordKinds: Record<string, string> = {
  project: 'design',
  asset: 'file',
  file_download: 'file',
  file_share: 'file',
  file_print: 'file',
}

/** What it is about, as a link where the record has a page, and what somebody wants to do with it. */
export function ApprovalSubject({ approval, heading: Heading }: { approval: Approval; heading: 'h2' | 'h3' }) {
  const { t } = useTranslation('essentials')
  const { entity_type, entity_id, approval_type } = approval
  const address = useRecordAddress()(recordKinds[entity_type] ?? entity_type, entity_id ?? '')
  const name = approvalSubject(approval)
  const type = approvalTypeLabel(approval_type)
  return (
    <>
      <Heading className="text-base font-semibold wrap-anywhere">
        {address && entity_id ? (
          <Link to={address} className="hover:underline">
            {name}
          </Link>
        ) : (
          name
        )}
      </Heading>
      <p className="text-sm text-muted-foreground">{t(type.key, type.english)}</p>
    </>
  )
}
