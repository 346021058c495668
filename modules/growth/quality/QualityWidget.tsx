import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { CardFigure } from '~/shared/ui/CardFigure'
import { QueryView } from '~/shared/ui/QueryView'
import { dataQualityQuery } from './qualityData'

const href = '/customers/quality'

/** How good the customers' data are, and how much there is to mend. */
export function QualityWidget() {
  const { t, i18n } = useTranslation('crm')
  // A check goes through all customers: what the last one has found is good enough here.
  const query = useQuery({ ...dataQualityQuery(useWorkspaceId()), refetchOnMount: false })
  const label = t('quality.good', 'Data in order')
  return (
    <Card title={t('quality.score', 'Data quality')} open={{ href, label: t('quality.open', 'Check data') }}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('quality.notChecked', 'The data could not be checked')}
        skeleton={<CardFigure href={href} value={undefined} label={label} />}
      >
        {({ qualityScore, totalIssues }) => (
          <CardFigure
            href={href}
            value={(qualityScore / 100).toLocaleString(i18n.language, { style: 'percent' })}
            label={label}
            note={
              totalIssues > 0
                ? t('quality.toMend', {
                    defaultValue_one: '{{number}} thing to fix',
                    defaultValue_other: '{{number}} things to fix',
                    count: totalIssues,
                    number: totalIssues.toLocaleString(i18n.language),
                  })
                : undefined
            }
          />
        )}
      </QueryView>
    </Card>
  )
}
