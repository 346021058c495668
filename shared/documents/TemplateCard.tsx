import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'
import { Tag } from '~/shared/ui/Tag'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { DocumentPreview } from './DocumentPreview'
import { DocumentSheet } from './DocumentSheet'
import { documentTypes, isDocumentType, resolveDocumentType } from './documentTypes'
import type { DocumentRecords } from './documentValues'
import { drawDocument, drawPrintablePage, isLandscape } from './drawDocument'
import { defaultKeyOf } from './templateChanges'
import { printDocument } from './printDocument'
import { sampleRecords } from './sampleRecords'
import { isUsable, templateHtmlQuery, type ListedTemplate } from './templatesData'

type Props = {
  template: ListedTemplate
  workspace: { id: string; settings: { [key: string]: Json | undefined } }
  records: DocumentRecords | undefined
  /** What else can be done with it: stands above the picture. */
  menu?: ReactNode
}

/** A template as a small page, on phones as a row. It is drawn once it comes into view. */
export function TemplateCard({ template, workspace, records, menu }: Props) {
  const { t } = useTranslation('ui-settings')
  const [isOpen, setOpen] = useState(false)
  const type = resolveDocumentType(template)
  const known = isDocumentType(type) ? type : undefined
  const key = defaultKeyOf(known)
  const isDefault = key !== undefined && workspace.settings[key] === template.id
  const label = known && documentTypes[known].label
  const title = (template.is_system && label?.english) || template.name
  const drawn = records && sampleRecords(records, { type: known, title, setId: template.template_set_id })
  return (
    <li className="relative flex items-center gap-3 rounded-md hover:bg-hover sm:block sm:hover:bg-transparent">
      <WhenSeen className="aspect-[1/1.414] w-14 shrink-0 overflow-hidden rounded-xs border bg-card shadow-xs sm:w-full sm:rounded-md">
        {() => drawn && <Picture id={template.id} workspaceId={workspace.id} records={drawn} />}
      </WhenSeen>
      <button
        type="button"
        onClick={() => setOpen(true)}
        className="min-w-0 flex-1 rounded-md text-start after:absolute after:inset-0 sm:mt-2 sm:block sm:w-full"
      >
        <span className="block truncate text-sm font-medium">{template.name}</span>
        <span className="mt-0.5 flex items-center gap-2 text-xs text-muted-foreground">
          {label && t(label.key, label.english)}
          {isDefault && <Tag>{t('documents.default', 'Default')}</Tag>}
          {!isUsable(template) && <Tag>{t('common:status.draft', 'Draft')}</Tag>}
        </span>
      </button>
      {menu && <div className="relative shrink-0 rounded-md sm:absolute sm:end-2 sm:top-2 sm:bg-card">{menu}</div>}
      {isOpen && drawn && (
        <Whole template={template} workspaceId={workspace.id} records={drawn} onClose={() => setOpen(false)} />
      )}
    </li>
  )
}

type DrawnProps = { workspaceId: string; records: DocumentRecords }

function Picture({ id, workspaceId, records }: DrawnProps & { id: string }) {
  const { t } = useTranslation('sales')
  const { data: html } = useQuery(templateHtmlQuery(workspaceId, id))
  if (html === undefined) return null
  return (
    <DocumentPreview
      isThumbnail
      title={t('documentPreview', 'Document preview')}
      markup={drawDocument(records, html)}
      isLandscape={isLandscape(records.type)}
    />
  )
}

function Whole({
  template,
  workspaceId,
  records,
  onClose,
}: DrawnProps & { template: ListedTemplate; onClose: () => void }) {
  const { data: html } = useQuery(templateHtmlQuery(workspaceId, template.id))
  if (html === undefined) return null
  return (
    <DocumentSheet
      title={template.name}
      markup={drawDocument(records, html)}
      isLandscape={isLandscape(records.type)}
      onPrint={() => void printDocument(() => drawPrintablePage(records, html))}
      onClose={onClose}
    />
  )
}
