import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { costsQuery, HalfSaved, saveRoiConfiguration } from './insightsData'
import type { Backfill } from './useBackfill'

type Name = 'project' | 'asset' | 'storage' | 'platform'
type Values = Record<Name, number | null>

type Props = {
  /** In which the figures are shown now. */
  currency: string
  backfill: Backfill
  /** By the clock of the workspace. */
  today: string
  onClose: () => void
}

/** What things would cost without templates, and what these cost themselves. */
export function CostsDialog(props: Props) {
  const { t } = useTranslation('insights')
  const query = useQuery(costsQuery(useWorkspaceId()))
  if (!query.data)
    return (
      <Dialog title={t('costs', 'What things cost')} onClose={props.onClose}>
        <QueryView query={query}>{() => null}</QueryView>
      </Dialog>
    )
  const configOf = (kind: string) => jsonObject(query.data.find((one) => one.kind === kind)?.config)
  const [projects, assets] = [configOf('projects'), configOf('assets')]
  const read = (value: unknown) => (typeof value === 'number' ? value : null)
  const stored: Values = {
    project: read(projects.avg_project_cost_avoided),
    asset: read(assets.avg_asset_recreation_cost),
    storage: read(assets.monthly_storage_cost),
    platform: read(projects.monthly_platform_cost ?? assets.monthly_platform_cost),
  }
  return <CostsForm {...props} stored={stored} />
}

function CostsForm({ stored, currency: shown, backfill, today, onClose }: Props & { stored: Values }) {
  const { t } = useTranslation('insights')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const form = useForm({ ...stored, currency: shown })
  const save = useMutation({
    mutationFn: () => {
      const { project, asset, storage, platform, currency } = form.values
      const monthly_platform_cost = platform ?? undefined
      return saveRoiConfiguration(workspaceId, {
        currency,
        projects: { avg_project_cost_avoided: project ?? undefined, monthly_platform_cost },
        assets: {
          avg_asset_recreation_cost: asset ?? undefined,
          monthly_storage_cost: storage ?? undefined,
          monthly_platform_cost,
        },
      })
    },
    onSuccess: () => {
      showToast({ title: t('roi.configSaved', 'ROI configuration saved') })
      onClose()
    },
    onError: () =>
      showToast({ kind: 'error', title: t('roiConfig.configSaveFailed', 'Failed to save ROI configuration') }),
    // Half of it may have been saved.
    onSettled: () => {
      void queryClient.invalidateQueries({ queryKey: ['brand-insights'] })
      void queryClient.invalidateQueries({ queryKey: ['roi-configurations'] })
    },
    meta: { tellsFailure: true },
  })
  const amount = (name: Name) => ({
    ...form.field(name),
    currency: form.values.currency,
    min: 0,
    max: 1_000_000_000,
  })
  const { running, fillIn } = backfill
  return (
    <Dialog
      title={t('costs', 'What things cost')}
      text={t('costsText', 'From these, Insights works out what templates and brand files save')}
      onClose={onClose}
      action={{ label: t('common:save', 'Save'), onClick: () => save.mutate(), loading: save.isPending }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <MoneyField
          {...amount('project')}
          label={t('cost.project', 'A project from scratch')}
          placeholder="150"
          currencies={currenciesWith(shown)}
          onCurrencyChange={(currency) => form.change({ currency })}
        />
        <MoneyField {...amount('asset')} label={t('cost.asset', 'A new photo or file')} placeholder="25" />
        <MoneyField {...amount('storage')} label={t('cost.storage', 'Storage, each month')} placeholder="0" />
        <MoneyField {...amount('platform')} label={t('cost.platform', 'This platform, each month')} placeholder="0" />
      </div>
      {save.error && (
        <p role="alert" className="mt-3 text-sm text-destructive">
          {save.error instanceof HalfSaved
            ? t('halfSaved', 'What projects cost was saved, but not what files cost. Try again')
            : t('notSaved', 'Nothing was saved. Try again')}
        </p>
      )}
      <section aria-label={t('fillIn', 'Fill in days')} className="mt-6 border-t pt-4">
        <p className="text-sm text-muted-foreground">
          {t(
            'fillInText',
            'Each night, the day before is counted. If days are missing, you can have the last seven counted again',
          )}
        </p>
        {running ? (
          <output className="mt-3 block text-sm">
            <p className="mb-2">{t('fillingIn', 'Day {{day}} of {{of}}', running)}</p>
            <Progress value={(running.day - 1) / running.of} label={t('fillIn', 'Fill in days')} />
          </output>
        ) : (
          <div className="mt-3">
            <Button loading={false} onClick={() => fillIn(7, today)}>
              {t('fillInSeven', 'Fill in the last 7 days')}
            </Button>
          </div>
        )}
      </section>
    </Dialog>
  )
}
