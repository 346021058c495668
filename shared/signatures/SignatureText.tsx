import type { Editor } from '@tiptap/core'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { fieldEdge } from '~/shared/ui/fieldBox'
import { keepFocus } from '~/shared/writing/keepFocus'

const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Props = {
  value: string
  onChange: (html: string) => void
  storePicture?: (file: File) => Promise<string>
}

/** The text of a signature, with places that each person's profile fills. */
export function SignatureText({ value, onChange, storePicture }: Props) {
  const { t } = useTranslation('ui-settings')
  const [editor, setEditor] = useState<Editor>()
  const places = {
    full_name: t('signatures.fullName', 'Name'),
    job_title: t('signatures.jobTitle', 'Job title'),
    company: t('signatures.company', 'Company'),
    phone: t('signatures.phone', 'Phone'),
    email: t('signatures.email', 'Email address'),
    website: t('signatures.website', 'Website'),
    address: t('signatures.address', 'Address'),
  }
  const label = t('signatures.text', 'Text')
  return (
    <div className="grid gap-1.5">
      <span className="text-sm font-medium">{label}</span>
      <div className={`${fieldEdge()} min-h-32 px-3 py-2`}>
        <Suspense fallback={null}>
          <TextEditor
            label={label}
            value={value}
            onChange={onChange}
            storePicture={storePicture}
            onEditor={setEditor}
          />
        </Suspense>
      </div>
      <div className="flex flex-wrap items-center gap-1">
        <span className="me-1 text-xs text-muted-foreground">{t('signatures.insert', 'From the profile:')}</span>
        {Object.entries(places).map(([name, words]) => (
          <Button
            key={name}
            size="xs"
            variant="soft"
            disabled={!editor}
            onClick={() => editor?.chain().focus().insertContent(`{{${name}}}`).run()}
            {...keepFocus}
          >
            {words}
          </Button>
        ))}
      </div>
    </div>
  )
}
