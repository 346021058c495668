import { useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import type { useProposalPage } from '~/modules/growth/proposals/editor/useProposalPage'
import type { ProposalForm } from '~/modules/growth/proposals/proposals'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { useSlower } from '~/shared/ui/useSlower'

type Props = {
  page: ReturnType<typeof useProposalPage>
  form: ProposalForm
  zoom?: number
  onSelect?: (text: string, before: number) => void
}

/** The page as the customer will read it, drawn anew at most four times a second. */
export function OfferPage({ page, form, zoom, onSelect }: Props) {
  const { t } = useTranslation('sales')
  const drawn = useSlower(form, 250)
  const markup = page.draw(drawn)
  return useMemo(
    () => (
      <DocumentPreview
        title={t('documentPreview', 'Document preview')}
        markup={markup}
        zoom={zoom}
        onSelect={onSelect}
        className="rounded-sm border shadow-xs"
      />
    ),
    [t, markup, zoom, onSelect],
  )
}
