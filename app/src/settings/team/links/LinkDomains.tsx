import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'

type Props = { value: string[]; onChange: (domains: string[]) => void }

/** The domains whose addresses may use a link. */
export function LinkDomains({ value, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const [text, setText] = useState('')
  const add = () => {
    const domain = text.trim().toLowerCase().replace(/^@/, '')
    if (domain && !value.includes(domain)) onChange([...value, domain])
    setText('')
  }
  return (
    <div className="grid content-start gap-2">
      <div className="flex items-end gap-2">
        <TextField
          label={t('team.inviteLinks.domains', 'Allowed domains')}
          placeholder="company.com"
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            add()
          }}
        />
        <Button onClick={add} disabled={!text.trim()}>
          {t('team.inviteLinks.add', 'Add')}
        </Button>
      </div>
      {value.length > 0 ? (
        <ul className="flex flex-wrap gap-1.5">
          {value.map((domain) => (
            <li key={domain} className="inline-flex h-6 items-center gap-1 rounded-sm bg-muted ps-2 pe-1 text-sm">
              {domain}
              <button
                type="button"
                aria-label={t('common:removeNamed', 'Remove {{name}}', { name: domain })}
                onClick={() => onChange(value.filter((other) => other !== domain))}
                className="touch-target relative flex size-4.5 items-center justify-center rounded-xs text-subtle-foreground hover:bg-hover hover:text-foreground"
              >
                <X size={12} aria-hidden />
              </button>
            </li>
          ))}
        </ul>
      ) : (
        <p className="text-xs text-muted-foreground">
          {t('team.inviteLinks.anyDomain', 'Without one, any address may use the link')}
        </p>
      )}
    </div>
  )
}
