import { homeMetrics, type TemplateHomeConfig } from '~/modules/create/templates/home/homeConfig'
import { metricLooks } from '~/modules/create/templates/home/OverviewMetricsBlock'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'

type Overview = TemplateHomeConfig['overview']
type Props = { overview: Overview; onChange: (overview: Overview) => void }

/** Which figures administrators see, and which ones members. */
export function MetricChoice({ overview, onChange }: Props) {
  const { t } = useTranslation('studio')
  const viewers = [
    ['admin_metrics', t('arrange.forAdministrators', 'Administrators see')],
    ['member_metrics', t('arrange.forMembers', 'Members see')],
  ] as const
  return (
    <div className="grid gap-6 sm:grid-cols-2">
      {viewers.map(([list, label]) => (
        <fieldset key={list} className="grid content-start gap-2">
          <legend className="mb-2 text-sm font-medium">{label}</legend>
          {homeMetrics.map((metric) => (
            <Checkbox
              key={metric}
              label={t(metricLooks[metric].label.key, metricLooks[metric].label.english)}
              value={overview[list].includes(metric)}
              onChange={(isOn) =>
                onChange({
                  ...overview,
                  [list]: homeMetrics.filter((one) => (one === metric ? isOn : overview[list].includes(one))),
                })
              }
            />
          ))}
        </fieldset>
      ))}
    </div>
  )
}
