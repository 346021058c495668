import { Download, PenTool, ThumbsDown, ThumbsUp } from 'lucide-react'
import { useState } from 'react'
import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { ReadDocument, usePdfRemake } from './usePdfRemake'

type Props = { remade: ReadDocument; remaking: Pick<ReturnType<typeof usePdfRemake>, 'download' | 'openAsDesign'> }

/** What can be done with the new document, and how it turned out. */
export function RemadeActions({ remade, remaking: { download, openAsDesign } }: Props) {
  const { t } = useTranslation('pdfRemake')
  const workspaceId = useWorkspaceId()
  const [isRated, setRated] = useState(false)
  const rate = (isGood: boolean) => {
    setRated(true)
    const metadata = { isGood }
    void trackAnalyticsEvent({ workspaceId, module: 'studio', entityType: 'pdf_remake', action: 'rated', metadata })
  }
  return (
    <div className="mb-4 flex flex-wrap items-center gap-2">
      <Button variant="primary" icon={Download} loading={download.isPending} onClick={() => download.mutate(remade)}>
        {t('download', 'Download remade PDF')}
      </Button>
      <Button icon={PenTool} loading={openAsDesign.isPending} onClick={() => openAsDesign.mutate(remade)}>
        {t('openAsDesign', 'Open as a design')}
      </Button>
      <span className="flex-1" />
      {isRated ? (
        <output className="text-sm text-muted-foreground">{t('feedback.thanks', 'Thank you')}</output>
      ) : (
        <>
          <p className="text-sm text-muted-foreground">{t('feedback.question', 'How did the remake turn out?')}</p>
          <IconButton icon={ThumbsUp} label={t('feedback.good', 'Good')} onClick={() => rate(true)} />
          <IconButton icon={ThumbsDown} label={t('feedback.poor', 'Not good')} onClick={() => rate(false)} />
        </>
      )}
    </div>
  )
}
