import { Copy, Pencil, Plus, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import type { SupportPipeline } from '~/modules/support/tickets/pipelines'
import { PipelineDialog } from './PipelineDialog'
import { useSupportPipelines } from './useSupportPipelines'

/** The ways that tickets go. */
export function Pipelines() {
  const { t } = useTranslation('support')
  const { pipelines, duplicate, setDefault, remove } = useSupportPipelines()
  const [edited, setEdited] = useState<SupportPipeline | 'new'>()
  const ask = async ({ id, name }: SupportPipeline) => {
    const isSure = await askToConfirm({
      title: t('pipelines.deleteTitle', 'Delete pipeline “{{name}}”?', { name }),
      text: t('pipelines.deleteText', 'Its stages are deleted with it. Tickets have to be moved first.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(id)
  }
  return (
    <FormSection
      columns={1}
      title={t('pipelines.title', 'Pipelines')}
      text={t('pipelines.text', 'The stages through which tickets go. New ones begin in the default pipeline.')}
    >
      <QueryView query={pipelines} size="panel">
        {(all) => (
          <ul className="rounded-lg border bg-card">
            {all.map((pipeline) => (
              <li key={pipeline.id} className="flex items-center gap-3 border-b py-3 ps-4 pe-2 last:border-0">
                <div className="min-w-0 flex-1">
                  <p className="flex items-center gap-2 text-sm font-medium">
                    <span className="truncate">{pipeline.name}</span>
                    {pipeline.is_default && <Tag color="blue">{t('pipelines.default', 'Default')}</Tag>}
                  </p>
                  <p className="mt-1 flex flex-wrap gap-x-3 gap-y-1 text-xs text-muted-foreground">
                    {pipeline.stages.map(({ id, name, color }) => (
                      <span key={id} className="flex items-center gap-1.5">
                        <span className="size-2 rounded-full" style={{ backgroundColor: color }} />
                        {name}
                      </span>
                    ))}
                  </p>
                </div>
                <MoreMenu
                  label={t('pipelines.more', 'More about {{name}}', { name: pipeline.name })}
                  entries={[
                    { label: t('pipelines.edit', 'Edit pipeline'), icon: Pencil, onSelect: () => setEdited(pipeline) },
                    {
                      label: t('pipelines.duplicate', 'Duplicate'),
                      icon: Copy,
                      onSelect: () => duplicate.mutate(pipeline),
                    },
                    !pipeline.is_default && {
                      label: t('pipelines.makeDefault', 'Make default'),
                      icon: Star,
                      onSelect: () => setDefault.mutate(pipeline.id),
                    },
                    'line',
                    !pipeline.is_default && {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => void ask(pipeline),
                    },
                  ]}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      <div>
        <Button icon={Plus} onClick={() => setEdited('new')}>
          {t('pipelines.add', 'Add pipeline')}
        </Button>
      </div>
      {edited && (
        <PipelineDialog pipeline={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />
      )}
    </FormSection>
  )
}
