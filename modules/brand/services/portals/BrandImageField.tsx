import { useMutation } from '@tanstack/react-query'
import { Upload, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { publicFileAddress } from '~/packages/db/publicFileAddress'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { takeShown } from '~/shared/ui/takeShown'
import { showToast } from '~/shared/ui/showToast'

/** Stores a picture of a portal, which everybody may see, and gives back its address. */
async function uploadBrandImage(workspaceId: string, file: File, slot: string): Promise<string> {
  const extension = file.name.split('.').at(-1) || 'png'
  const path = `${workspaceId}/portals/${slot}-${Date.now()}.${extension}`
  const options = { upsert: true, contentType: file.type }
  const { error } = await backendClient.storage.from('brand-assets').upload(path, file, options)
  if (error) throw error
  return publicFileAddress('brand-assets', path)
}

type Props = {
  label: string
  /** What its file is called. */
  slot: string
  isDark?: boolean
  value: string | null | undefined
  onChange: (url: string | null) => void
}

/** A picture that everybody may see, such as a logo. */
export function BrandImageField({ label, slot, isDark, value: url, onChange: set }: Props) {
  const { t } = useTranslation('portals')
  const workspaceId = useWorkspaceId()
  const input = useRef<HTMLInputElement>(null)
  const upload = useMutation({
    mutationFn: (file: File) => uploadBrandImage(workspaceId, file, slot),
    onSuccess: (next) => {
      set(next)
      showToast({ title: t('builder.fileUploaded', '{{label}} uploaded', { label }) })
    },
    onError: () => showToast({ kind: 'error', title: t('builder.uploadFailed', 'Upload failed. Please try again.') }),
    meta: { tellsFailure: true },
  })
  return (
    <fieldset>
      <legend className="mb-1.5 text-sm font-medium">{label}</legend>
      <div className="flex items-center gap-2">
        <span
          className={classes(
            'flex h-14 min-w-0 flex-1 items-center justify-center rounded-md border p-2',
            isDark ? 'bg-frame' : 'bg-white',
          )}
        >
          {url && <img src={resolveMediaSrc(url)} alt="" className="max-h-full max-w-full object-contain" />}
        </span>
        <Button icon={Upload} loading={upload.isPending} onClick={() => input.current?.click()}>
          {t('builder.upload', 'Upload')}
        </Button>
        {url && (
          <IconButton
            icon={X}
            label={t('portal.takeOut', 'Remove {{name}}', { name: label })}
            onClick={() => set(null)}
          />
        )}
      </div>
      <input
        ref={input}
        type="file"
        accept="image/*"
        aria-label={label}
        className="hidden"
        onChange={({ target }) => {
          takeShown([...(target.files ?? [])], 'image/*', ([file]) => file && upload.mutate(file))
          target.value = ''
        }}
      />
    </fieldset>
  )
}
