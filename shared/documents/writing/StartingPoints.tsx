import { FilePlus2, Sparkles, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { onPaper } from '~/shared/documents/documentSource'
import { documentTypeKeys } from '~/shared/documents/documentTypes'
import { drawDocument, isLandscape } from '~/shared/documents/drawDocument'
import { readyTemplates, type ReadyTemplate } from '~/shared/documents/ready/readyTemplates'
import { sampleRecords } from '~/shared/documents/sampleRecords'
import { defaultSetId } from '~/shared/documents/templateSets'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import type { TemplateBeginning } from './useTemplateDraft'

type Props = {
  records: DocumentRecords | undefined
  /** One is being opened. */
  isBusy: boolean
  onChoose: (beginning: TemplateBeginning) => void
  /** Somebody has a text, or wants one written. */
  onWrite: (beginning: TemplateBeginning) => void
}

const inOrder = readyTemplates.toSorted(
  (one, other) => documentTypeKeys.indexOf(one.type) - documentTypeKeys.indexOf(other.type),
)
const page =
  'block aspect-[1/1.414] w-full overflow-hidden rounded-md border bg-card shadow-xs group-hover:border-primary group-focus-visible:ring-2 group-focus-visible:ring-ring'

/** An empty page, and what others are often made of. */
export function StartingPoints({ records, isBusy, onChoose, onWrite }: Props) {
  const { t } = useTranslation('papers')
  const style = records?.styleId ?? defaultSetId
  const nameOf = ({ label }: ReadyTemplate) => t(label.key, label.english)
  const empty: TemplateBeginning = { name: '', description: '', type: 'proposal', html: onPaper('', style) }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 py-5 sm:px-6">
      <p className="mb-4 text-sm text-muted-foreground">
        {t('startWith', 'Start with an empty page, or with one of these. You can change everything.')}
      </p>
      <ul className="grid grid-cols-2 gap-4 sm:grid-cols-[repeat(auto-fill,minmax(180px,1fr))] sm:gap-6">
        <EmptyPage
          icon={FilePlus2}
          label={t('emptyPage', 'Empty page')}
          disabled={isBusy}
          onClick={() => onChoose({ ...empty, name: t('newTemplate', 'New template') })}
        />
        <EmptyPage
          icon={Sparkles}
          label={t('fromFileOrAi', 'From a file, or with AI')}
          disabled={isBusy}
          onClick={() => onWrite(empty)}
        />
        {inOrder.map((template) => {
          const { id, type, html } = template
          const name = nameOf(template)
          return (
            <li key={id} className="relative">
              <button
                type="button"
                aria-label={name}
                disabled={isBusy}
                onClick={() => onChoose({ name, description: '', type, html })}
                className="group w-full text-start outline-none"
              >
                <WhenSeen className={page}>
                  {() =>
                    records && (
                      <DocumentPreview
                        isThumbnail
                        title={name}
                        markup={drawDocument(sampleRecords(records, { type, title: name }), html)}
                        isLandscape={isLandscape(type)}
                      />
                    )
                  }
                </WhenSeen>
                <span className="mt-2 block text-sm font-medium">{name}</span>
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

type EmptyProps = { icon: LucideIcon; label: string; disabled: boolean; onClick: () => void }

function EmptyPage({ icon: Icon, label, ...button }: EmptyProps) {
  return (
    <li>
      <button type="button" {...button} className="group w-full text-start outline-none">
        <span className={`${page} grid! place-items-center`}>
          <Icon size={20} className="text-muted-foreground" aria-hidden />
        </span>
        <span className="mt-2 block text-sm font-medium">{label}</span>
      </button>
    </li>
  )
}
