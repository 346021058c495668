import { Volume2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { playMessageSound } from './messageSound'
import { SavedIndicator, useSaved } from './SavedIndicator'
import { useChatPreferences } from './useChatPreferences'

export function SoundPreferences() {
  const { t } = useTranslation('chat')
  const { preferences, updatePreferences } = useChatPreferences()
  const { isOn, volume } = preferences.sounds
  const saved = useSaved()
  const change = (part: Partial<typeof preferences.sounds>) => void updatePreferences({ sounds: part }).then(saved.tell)
  const editorSwitches = [
    { kind: 'design', label: t('preferences.quietDesign', 'Quiet while I design') },
    { kind: 'docs', label: t('preferences.quietDocs', 'Quiet while I write documents') },
    { kind: 'sheet', label: t('preferences.quietSheets', 'Quiet while I work on sheets') },
    { kind: 'video', label: t('preferences.quietVideos', 'Quiet while I edit videos') },
    { kind: 'website', label: t('preferences.quietWebsites', 'Quiet while I build websites') },
    { kind: 'email', label: t('preferences.quietNewsletters', 'Quiet while I write newsletters') },
  ] as const
  const playTestSound = () => {
    try {
      playMessageSound(volume)
    } catch {
      showToast({ kind: 'error', title: t('preferences.testSoundFailed', 'Failed to play test sound') })
    }
  }
  return (
    <>
      <Switch
        label={t('preferences.sound', 'A sound for messages to me')}
        help={t('preferences.soundHelp', 'Direct messages and mentions that I am not looking at')}
        value={isOn}
        onChange={(next) => change({ isOn: next })}
      />
      <Slider
        label={t('preferences.volume', 'Volume')}
        unit="%"
        value={Math.round(volume * 100)}
        onChange={(percent) => change({ volume: percent / 100 })}
      />
      {editorSwitches.map(({ kind, label }, index) => (
        <Switch
          key={kind}
          label={label}
          help={
            index === 0
              ? t('preferences.quietHelp', 'Nothing shows over your work. The number of new messages stays in view.')
              : undefined
          }
          value={preferences.editors[kind] === 'muted'}
          onChange={(isQuiet) =>
            void updatePreferences({ editors: { [kind]: isQuiet ? 'muted' : 'on' } }).then(saved.tell)
          }
        />
      ))}
      <div className="flex items-center gap-3">
        <Button icon={Volume2} onClick={playTestSound}>
          {t('preferences.testSound', 'Play the sound')}
        </Button>
        <SavedIndicator show={saved.isShown} />
      </div>
    </>
  )
}
