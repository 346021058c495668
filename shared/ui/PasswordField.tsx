import { Eye, EyeOff } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TextField } from './TextField'

type Props = Omit<ComponentProps<typeof TextField>, 'type' | 'prefix' | 'suffix' | 'inset'>

export function PasswordField(field: Props) {
  const { t } = useTranslation('common')
  const [isShown, setShown] = useState(false)
  const Icon = isShown ? EyeOff : Eye
  const action = isShown ? t('hidePassword', 'Hide password') : t('showPassword', 'Show password')
  return (
    <TextField
      autoCapitalize="none"
      spellCheck={false}
      {...field}
      type={isShown ? 'text' : 'password'}
      suffix={
        <button
          type="button"
          aria-label={action}
          title={action}
          onClick={() => setShown(!isShown)}
          className="touch-target relative rounded-xs hover:text-foreground"
        >
          <Icon size={16} aria-hidden />
        </button>
      }
    />
  )
}
