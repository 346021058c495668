import { useQuery } from '@tanstack/react-query'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Person } from '~/shared/people/Person'
import { Dialog } from '~/shared/ui/Dialog'
import { MarkedText } from '~/shared/ui/MarkedText'

/** Who may change the size of a design whose template fixes it. */
export function FixedSize({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { source_template_id: id = '', source_template_name: name } = useCanvasEditor().design.metadata.get()
  const { data: author } = useQuery({
    queryKey: ['template-author', id],
    enabled: id !== '',
    queryFn: async ({ signal }) => {
      const query = backendClient.from('design_templates').select('created_by, scope').eq('id', id)
      const { data } = await query.abortSignal(signal).maybeSingle()
      return data?.scope === 'tenant' ? data.created_by : null
    },
  })
  return (
    <Dialog size="sm" title={t('resize.fixed', 'The size is fixed')} onClose={onClose}>
      <p className="text-sm">
        {name
          ? t('resize.fixedBy', 'The template “{{name}}” decides it. Whoever works on the template can change that.', {
              name,
            })
          : t('resize.fixedByTemplate', 'The template decides it. Whoever works on the template can change that.')}
      </p>
      {author && (
        <p className="pt-3 text-sm text-muted-foreground">
          <MarkedText text={t('resize.ask', 'You can ask {{who}}')} values={{ who: <Person id={author} /> }} />
        </p>
      )}
    </Dialog>
  )
}
