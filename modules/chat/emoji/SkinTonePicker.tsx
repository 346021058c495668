import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Popover } from '~/shared/ui/Popover'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'

const samples = ['👋', '👋🏻', '👋🏼', '👋🏽', '👋🏾', '👋🏿']

/** The colour of hands and people among the signs. */
export function SkinTonePicker() {
  const { t } = useTranslation('chat')
  const { preferences, updatePreferences } = useChatPreferences()
  const { skinTone } = preferences.emoji
  const label = t('i18n.skinTone', 'Skin tone')
  const names = [
    t('tones.none', 'Without a tone'),
    t('tones.light', 'Light'),
    t('tones.mediumLight', 'Medium-light'),
    t('tones.medium', 'Medium'),
    t('tones.mediumDark', 'Medium-dark'),
    t('tones.dark', 'Dark'),
  ]
  const button = 'flex size-8 items-center justify-center rounded-md text-lg hover:bg-hover'
  return (
    <Popover
      label={label}
      side="top"
      align="end"
      trigger={
        <button type="button" aria-label={label} title={label} className={button}>
          {samples[skinTone]}
        </button>
      }
    >
      {(close) => (
        <div className="flex justify-between">
          {names.map((name, tone) => (
            <button
              key={name}
              type="button"
              aria-label={name}
              title={name}
              aria-pressed={tone === skinTone}
              onClick={() => {
                close()
                void updatePreferences({ emoji: { skinTone: tone } })
              }}
              className={classes(button, tone === skinTone && 'bg-primary-soft')}
            >
              {samples[tone]}
            </button>
          ))}
        </div>
      )}
    </Popover>
  )
}
