import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { RecorderSettingsPanel } from './RecorderSettingsPanel'
import { ScriptSheet } from './ScriptSheet'
import type { RecorderSettings } from './useRecorderSettings'
import type { Taking } from './useTaking'

type Props = {
  script: string
  onScript: (script: string) => void
  settings: RecorderSettings
  onChange: (settings: RecorderSettings) => void
  stream: MediaStream | undefined
  taking: Taking
}

/** Beside the picture where there is room, else behind a button that pauses. Never in view while somebody speaks. */
export function RecorderTools({ script, onScript, settings, onChange, stream, taking }: Props) {
  const { t } = useTranslation('glinto')
  const isWide = useMatchMedia('(width >= 64rem)')
  const [opened, setOpened] = useState<'script' | 'settings'>()
  const { phase } = taking
  const label = t('recorder.settings', 'Script and camera')
  const panel = (
    <RecorderSettingsPanel
      {...{ settings, onChange, stream }}
      hasCameras={phase === 'ready'}
      onEdit={() => setOpened('script')}
    />
  )
  return (
    <>
      {!isWide && phase !== 'counting' && (
        <IconButton
          icon={SlidersHorizontal}
          iconSize={18}
          label={label}
          onClick={() => {
            if (phase === 'running') taking.pause()
            setOpened('settings')
          }}
        />
      )}
      {isWide && (phase === 'ready' || phase === 'paused') && (
        <aside aria-label={label} className="absolute top-4 left-1/2 ms-[calc((100dvh-9rem)*9/32+2.5rem)] w-64 pt-2">
          {panel}
        </aside>
      )}
      {opened === 'settings' && (
        // The sheet for the script takes its place.
        <Sheet side="bottom" title={label} onClose={() => setOpened((now) => (now === 'settings' ? undefined : now))}>
          <div className="p-4">{panel}</div>
        </Sheet>
      )}
      {opened === 'script' && (
        <ScriptSheet
          script={script}
          onClose={(next) => {
            setOpened(undefined)
            onScript(next)
          }}
        />
      )}
    </>
  )
}
