/*
 * Lists the maintenance records of an asset with their dates, costs and receipts. The rows come
 * from `maintenanceQuery` and keep its order. Recording a new one is left to the caller: `onAdd`
 * is called on a click, and without it the section gets no add action, which is how the list
 * becomes read-only.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { QueryView } from '~/shared/ui/QueryView'
import { maintenanceQuery, type Asset } from './assetsData'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * A component of its own because it calls a hook: inside the row loop, and only for rows with a
 * receipt, the number of hook calls would change with the data.
 */
function Receipt({ path }: { path: string }) {
  const { t } = useTranslation('equipment')
  // The record holds a storage path, so the link appears only once there is a signed URL for it.
  const url = useBatchSignedUrls([path]).getUrl(path)
  return (
    url && (
      <a
        href={url}
        target="_blank"
        rel="noopener noreferrer"
        className="touch-target relative text-primary-text hover:underline"
      >
        {t('openReceipt', 'Open receipt')}
      </a>
    )
  )
}

/** What was done to an asset, with what was written down and the receipt. */
export function AssetMaintenance({ asset, onAdd }: { asset: Asset; onAdd?: () => void }) {
  const { t } = useTranslation('equipment')
  // Costs are shown in the asset's currency, with USD when it has none.
  const currency = asset.currency ?? 'USD'
  // Date and cost stand in each row; vendor, notes, receipt and next date only where they are
  // filled in. An empty description gives way to the type. The text for the next date is fetched
  // without a value for `when`, so that `MarkedText` can put a component in that place.
  return (
    <PageSection
      title={t('service.title', 'Maintenance')}
      add={onAdd && { label: t('service.record', 'Record maintenance'), onClick: onAdd }}
    >
      <QueryView
        size="panel"
        query={useQuery(maintenanceQuery(asset.id))}
        errorTitle={t('service.failed', 'The maintenance could not be loaded')}
        empty={<EmptyLine>{t('service.none', 'Nothing has been recorded yet')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map(({ id, description, type, vendor, maintenance_date, next_due, cost, notes, receipt_url }) => (
              <li key={id} className="flex min-h-10 flex-wrap items-center gap-x-3 py-1.5">
                <span className="min-w-0 flex-1">
                  <span className="font-medium">{description || type}</span>
                  {vendor && <span className="text-muted-foreground"> {vendor}</span>}
                  {notes && <span className="block wrap-anywhere text-muted-foreground">{notes}</span>}
                </span>
                {receipt_url && <Receipt path={receipt_url} />}
                {next_due && (
                  <span className="text-muted-foreground">
                    <MarkedText
                      text={t('service.next', 'Next {{when}}')}
                      values={{ when: <ShortDay day={next_due} /> }}
                    />
                  </span>
                )}
                <ShortDay day={maintenance_date} />
                <Amount value={cost} currency={currency} />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </PageSection>
  )
}
