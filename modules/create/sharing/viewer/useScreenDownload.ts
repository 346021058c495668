import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { logDownload } from '~/modules/create/services/visitors/sharedDesignData'
import type { MadePages } from '~/shared/nav/feature'
import type { OpenShare } from '~/shared/sharing/openShare'

type Screen = {
  stage: HTMLElement | null
  width: number
  number: number
  /** In place of what is drawn. */
  file?: MadePages['file']
}

/** Saves the screen in view as a picture. */
export function useScreenDownload({ design, access }: OpenShare) {
  const { t } = useTranslation('sharing')
  return useMutation({
    meta: { failureTitle: t('viewer.notDownloaded', 'The screen could not be downloaded') },
    mutationFn: async ({ stage, width: wanted, number, file }: Screen) => {
      if (file) {
        const made = await file()
        await saveBlobToDevice(made.file, made.name)
        logDownload(access)
        return
      }
      const drawn = stage?.querySelector<HTMLElement>('[data-screen="current"]')
      if (!drawn) throw new Error('No screen is drawn')
      const [{ domToBlob }, { drawnScale }] = await Promise.all([
        import('modern-screenshot'),
        import('~/modules/exchange/services/designs/exportDesign'),
      ])
      const { width, height } = drawn.getBoundingClientRect()
      const scale = drawnScale({ width, height }, Math.max(1, wanted / width))
      const picture = await domToBlob(drawn, { width, height, scale })
      await saveBlobToDevice(picture, `${design.name} ${number}.png`)
      logDownload(access)
    },
  })
}
