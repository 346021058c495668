import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Code } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { embedCodesQuery, useEmbedCodes } from './embedCodesData'

/** What other websites can show at present. */
export function EmbedCodes() {
  const { t, i18n } = useTranslation('embedding')
  const codes = useQuery(embedCodesQuery(useWorkspaceId()))
  const { end } = useEmbedCodes()
  const day = (value: string) => new Date(value).toLocaleDateString(i18n.language, { dateStyle: 'medium' })
  return (
    <FormSection columns={1} title={t('codes', 'Codes in use')}>
      <QueryView
        query={codes}
        size="panel"
        errorTitle={t('codesNotRead', 'The codes could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Code}
            title={t('noCodes', 'No codes yet')}
            text={t('codesUse', 'Each one shows a project on another website until you end it.')}
          />
        }
      >
        {(all) => (
          <ul className="divide-y rounded-lg border bg-card">
            {all.map(({ id, name, role, allowed_origins, expires_at, created_at }) => (
              <li key={id} className="flex items-center gap-4 px-4 py-2.5">
                <div className="min-w-0 flex-1">
                  <p dir="auto" className="truncate text-sm font-medium">
                    {name}
                  </p>
                  <p className="text-xs wrap-anywhere text-muted-foreground">
                    {[
                      role === 'editor' ? t('readWrite', 'Read & Write (edit)') : t('readOnly', 'Read only (view)'),
                      allowed_origins?.length
                        ? allowed_origins.map((site) => site.replace(/^https:\/\//, '')).join(comma())
                        : t('noRestrictions', 'No restrictions — all domains allowed'),
                      t('made', 'Created {{date}}', { date: day(created_at) }),
                      expires_at
                        ? t('expires', 'Expires: {{date}}', { date: day(expires_at) })
                        : t('noExpiration', 'No expiration'),
                    ].join(' · ')}
                  </p>
                </div>
                <Button
                  size="sm"
                  aria-label={t('endNamed', 'End the code of {{name}}', { name })}
                  loading={end.isPending && end.variables === id}
                  onClick={() => end.mutate(id)}
                >
                  {t('end', 'End')}
                </Button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}
