import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { drawDocument } from '~/shared/documents/drawDocument'
import { templateSets } from '~/shared/documents/templateSets'
import { templatesQuery } from '~/shared/documents/templatesData'
import { Button } from '~/shared/ui/Button'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { useAddedSet } from './useAddedSet'

type Props = { workspaceId: string; records: DocumentRecords | undefined; canEdit: boolean; onAdded: () => void }

/** Whole styles, with a template for every kind of document. */
export function TemplateSets({ workspaceId, records, canEdit, onAdded }: Props) {
  const { t } = useTranslation('proposals')
  const { data: templates } = useQuery(templatesQuery(workspaceId))
  const addSet = useAddedSet()
  const taken = templates?.map(({ name }) => name)
  return (
    <ul className="grid gap-x-6 gap-y-8 sm:grid-cols-2 lg:grid-cols-3">
      {templateSets.map((set) => (
        <li key={set.id} className="flex gap-4 sm:block">
          <WhenSeen className="aspect-[1/1.1] w-28 shrink-0 overflow-hidden rounded-md border bg-card shadow-xs sm:w-full">
            {() =>
              records && (
                <DocumentPreview
                  isThumbnail
                  title={t(set.title.key, set.title.english)}
                  markup={drawDocument({ ...records, type: 'proposal', styleId: set.id })}
                />
              )
            }
          </WhenSeen>
          <div className="min-w-0 flex-1 sm:mt-3">
            <h2 className="heading text-lg">{t(set.title.key, set.title.english)}</h2>
            <p className="mt-1 line-clamp-3 text-sm text-muted-foreground">
              {t(set.description.key, set.description.english)}
            </p>
            {canEdit && (
              <div className="mt-3">
                <Button
                  icon={Plus}
                  aria-label={t('addSet', 'Add {{name}} to the templates', {
                    name: t(set.title.key, set.title.english),
                  })}
                  disabled={!taken}
                  loading={addSet.isPending && addSet.variables.set.id === set.id}
                  onClick={() => addSet.mutate({ set, taken: taken ?? [] }, { onSuccess: onAdded })}
                >
                  {t('add', 'Add')}
                </Button>
              </div>
            )}
          </div>
        </li>
      ))}
    </ul>
  )
}
