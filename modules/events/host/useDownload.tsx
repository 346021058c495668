import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ProgressModal } from '~/shared/ui/ProgressModal'

/** Downloads the photos of one event at a time, and shows how far that is. */
export function useDownload() {
  const { t } = useTranslation('social')
  const [part, setPart] = useState<number>()
  const download = async (event: { id: string; name: string }) => {
    if (part !== undefined) return
    setPart(0)
    try {
      const { downloadEventPhotosZip } = await import('./photoArchive')
      await downloadEventPhotosZip(event, (done, total) => setPart(done / total))
    } finally {
      setPart(undefined)
    }
  }
  const progress = (
    <ProgressModal open={part !== undefined} label={t('downloading', 'Downloading the photos')} progress={part} />
  )
  return { download, progress }
}
