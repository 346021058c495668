import { memo, useEffect, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import type { DocumentType } from '~/shared/documents/documentTypes'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { drawDocument, isLandscape } from '~/shared/documents/drawDocument'
import { sampleRecords } from '~/shared/documents/sampleRecords'

type Props = {
  records: DocumentRecords
  html: string
  type: DocumentType
  title: string
  setId?: string | null
  onSelect: (text: string, before: number) => void
}

/** So long a pause between two keys shows the page anew. */
const pause = 100

/** The page that a template makes, a moment after the last key: typing comes first. */
export const LiveTemplate = memo(function LiveTemplate({ records, html, type, title, setId, onSelect }: Props) {
  const { t } = useTranslation('sales')
  const { profile } = useProfile(useUserId())
  const [shown, setShown] = useState({ html, type, title })
  useEffect(() => {
    const waiting = setTimeout(() => setShown({ html, type, title }), pause)
    return () => clearTimeout(waiting)
  }, [html, type, title])
  const markup = useMemo(() => {
    const sender = profile && { name: profile.display_name, email: profile.email, job_title: profile.job_title }
    return drawDocument({ ...sampleRecords(records, { ...shown, setId }), sender }, shown.html || ' ')
  }, [records, shown, setId, profile])
  return (
    <DocumentPreview
      key={String(isLandscape(shown.type))}
      title={t('documentPreview', 'Document preview')}
      markup={markup}
      isLandscape={isLandscape(shown.type)}
      onSelect={onSelect}
      className="rounded-xs shadow-md"
    />
  )
})
