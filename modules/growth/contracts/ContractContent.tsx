import { useQuery } from '@tanstack/react-query'
import { ExternalLink, History, Pencil } from 'lucide-react'
import { useState } from 'react'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { openExternal } from '~/packages/core/hosts/openExternal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { parseContractNotes, type Contract } from './contracts'
import { contractQuery } from './contractsData'
import { contractBucket } from './useContractReader'

type Props = { id: string; onEdit?: (contract: Contract) => void }

/** What a contract says: its summary, what was bought, and its terms. */
export function ContractContent({ id, onEdit }: Props) {
  const { t } = useTranslation('contracts')
  return (
    <div className="border-b bg-background px-4 py-4 text-sm md:ps-13 md:pe-6">
      <QueryView
        query={useQuery(contractQuery(useWorkspaceId(), id))}
        size="panel"
        errorTitle={t('oneFailed', 'This contract could not be loaded')}
      >
        {(contract) => contract && <Content contract={contract} onEdit={onEdit} />}
      </QueryView>
    </div>
  )
}

function Content({ contract, onEdit }: { contract: Contract; onEdit: Props['onEdit'] }) {
  const { t } = useTranslation('contracts')
  const { summary, products, terms } = parseContractNotes(contract.notes)
  const path = contract.contract_document_url
  const { getUrl } = useBatchSignedUrls(path ? [path] : [], contractBucket)
  const url = path && getUrl(path)
  const [hasHistory, setHasHistory] = useState(false)
  const facts = [
    [t('paymentTerms', 'Payment terms'), contract.payment_terms],
    [t('invoicedBy', 'Invoiced by'), contract.invoicing_entity],
    [
      t('renewal', 'Renewal'),
      contract.auto_renew
        ? t('autoRenew', 'Renews by itself')
        : contract.renewal_probability !== null &&
          t('probabilityOf', '{{percent}}% likely', { percent: contract.renewal_probability }),
    ],
    ...terms.map(({ label, value }) => [label, value]),
  ].filter(([, value]) => value)
  return (
    <div className="grid max-w-read gap-4">
      {summary && <p className="wrap-anywhere">{summary}</p>}
      {products.length > 0 && (
        <section>
          <h3 className="mb-1 font-semibold">{t('contractNotes:i18n.productsAndServices', 'Products & services')}</h3>
          <ul className="list-disc ps-5 wrap-anywhere marker:text-subtle-foreground">
            {products.map((product) => (
              <li key={product}>{product}</li>
            ))}
          </ul>
        </section>
      )}
      {facts.length > 0 && (
        <section>
          <h3 className="mb-1 font-semibold">{t('terms', 'Terms')}</h3>
          <dl className="divide-y">
            {facts.map(([label, value]) => (
              <div key={`${String(label)} ${String(value)}`} className="grid gap-x-4 py-1.5 sm:grid-cols-[160px_1fr]">
                <dt className="text-muted-foreground">{label}</dt>
                <dd className="min-w-0 wrap-anywhere">{value}</dd>
              </div>
            ))}
          </dl>
        </section>
      )}
      <div className="flex gap-2">
        {url && (
          <Button size="sm" icon={ExternalLink} onClick={() => void openExternal(url)}>
            {t('openDocument', 'Open document')}
          </Button>
        )}
        {onEdit && (
          <Button size="sm" icon={Pencil} onClick={() => onEdit(contract)}>
            {t('edit', 'Edit contract')}
          </Button>
        )}
        <Button
          size="sm"
          variant="ghost"
          icon={History}
          aria-expanded={hasHistory}
          onClick={() => setHasHistory(!hasHistory)}
        >
          {t('history', 'History')}
        </Button>
      </div>
      {hasHistory && <RecordTimeline kind="contract" recordId={contract.id} />}
    </div>
  )
}
