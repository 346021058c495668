import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Slider } from '~/shared/ui/Slider'
import {
  generatePassword,
  longest,
  shortest,
  usualOptions,
  type CharacterClass,
  type GeneratorOptions,
} from '~/modules/legal/vault/tools/generatePassword'

const kinds: [CharacterClass | 'excludeAmbiguous', Text][] = [
  ['lowercase', text('passwords:generator.lowercase', 'Lowercase letters')],
  ['uppercase', text('passwords:generator.uppercase', 'Capitals')],
  ['digits', text('passwords:generator.digits', 'Digits')],
  ['symbols', text('passwords:generator.symbols', 'Symbols')],
  ['excludeAmbiguous', text('passwords:generator.excludeAmbiguous', 'Easy to read out')],
]

/** What a new password is made of. Each change makes another one. */
export function GeneratorFields({ onChange }: { onChange: (password: string) => void }) {
  const { t } = useTranslation('passwords')
  const [options, setOptions] = useState(usualOptions)
  const change = (changed: Partial<GeneratorOptions>) => {
    const next = { ...options, ...changed }
    setOptions(next)
    onChange(generatePassword(next))
  }
  return (
    <fieldset className="grid gap-3 rounded-md bg-muted p-3">
      <legend className="sr-only">{t('generator.title', 'Generated password')}</legend>
      <Slider
        label={t('generator.length', 'Length')}
        value={options.length}
        min={shortest}
        max={longest}
        onChange={(length) => change({ length })}
      />
      <div className="flex flex-wrap gap-x-4 gap-y-2">
        {kinds.map(([kind, label]) => (
          <Checkbox
            key={kind}
            label={t(label.key, label.english)}
            value={options[kind]}
            onChange={(isOn) => change({ [kind]: isOn })}
          />
        ))}
      </div>
      <span>
        <Button size="sm" icon={RefreshCw} onClick={() => change({})}>
          {t('generator.another', 'Another one')}
        </Button>
      </span>
    </fieldset>
  )
}
