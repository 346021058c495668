import { Play } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { fetchCallRecordingBlobUrl } from './fetchCallRecordingBlobUrl'

/** Plays a recorded call; its sound is loaded once somebody wants to hear it. */
export function CallRecording({ recording }: { recording: string }) {
  const { t } = useTranslation('crm')
  const [state, setState] = useState<'asleep' | 'loading' | 'missing' | { address: string }>('asleep')
  const address = typeof state === 'object' ? state.address : undefined
  useEffect(() => {
    if (address) return () => URL.revokeObjectURL(address)
  }, [address])
  async function load() {
    setState('loading')
    const found = await fetchCallRecordingBlobUrl(recording)
    setState(found ? { address: found } : 'missing')
  }
  if (address) {
    // oxlint-disable-next-line jsx-a11y/media-has-caption -- what was said stands beside it where it was written down
    return <audio src={address} controls autoPlay className="mt-2 h-9 w-full max-w-96" />
  }
  return (
    <span className="mt-2 flex items-center gap-2">
      <Button size="sm" icon={Play} loading={state === 'loading'} onClick={() => load()}>
        {t('timeline.play', 'Play recording')}
      </Button>
      {state === 'missing' && (
        <span role="alert" className="text-xs text-red-text">
          {t('timeline.noRecording', 'The recording could not be loaded')}
        </span>
      )}
    </span>
  )
}
