import type { TrackNames } from '~/modules/videos/model/addCommands'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export function useTrackNames(): TrackNames {
  const { t } = useTranslation('videos')
  return { video: t('track.films', 'Videos'), audio: t('track.sound', 'Sound'), text: t('track.text', 'Text') }
}
