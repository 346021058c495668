import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'

export type StyleTab = 'templates' | 'color' | 'font' | 'emojis' | 'emphasize'

type Props = { activeTab: StyleTab; onTabChange: (tab: StyleTab) => void }

/** What of a look is being chosen. */
export function CaptionStylePickerTabs({ activeTab, onTabChange }: Props) {
  const { t } = useTranslation('glinto')
  return (
    <Tabs
      label={t('captions.looks', 'Looks')}
      tabs={[
        { value: 'templates', label: t('captions.stylePickerTabs.templates', 'Templates') },
        { value: 'color', label: t('captions.stylePickerTabs.color', 'Color') },
        { value: 'font', label: t('captions.stylePickerTabs.font', 'Font') },
        { value: 'emojis', label: t('captions.stylePickerTabs.emojis', 'Emojis') },
        { value: 'emphasize', label: t('captions.stylePickerTabs.emphasize', 'Emphasize') },
      ]}
      value={activeTab}
      onChange={onTabChange}
    />
  )
}
