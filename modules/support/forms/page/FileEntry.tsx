import { useRef, useState } from 'react'
import type { ContactFormField, FormSettings } from '~/packages/core/forms/contactForm'
import { normalizeFileConfig, validateUploadFile, writeUploadLimits } from '~/packages/core/forms/uploadPolicy'
import { classes } from '~/shared/ui/classes'
import { FileDrop, type FileUpload } from '~/shared/ui/FileDrop'
import type { FormAttachment } from './publicForm'

type Props = {
  field: ContactFormField
  settings: FormSettings
  problem?: string
  attachments: FormAttachment[]
  onAttachments: (change: (before: FormAttachment[]) => FormAttachment[]) => void
  onRunning?: (isRunning: boolean) => void
  send: (file: File, onProgress: (percent: number) => void, signal: AbortSignal) => Promise<FormAttachment>
}

type Running = FileUpload & { file: File; abort: () => void }

/** Takes files for a form. Each is on its way as soon as it was chosen. */
export function FileEntry({ field, settings, problem, attachments, onAttachments, onRunning, send }: Props) {
  const [running, setRunning] = useState<Running[]>([])
  const policy = normalizeFileConfig(field.fileConfig)
  const update = (id: string, change: Partial<Running>) =>
    setRunning((all) => all.map((one) => (one.id === id ? { ...one, ...change } : one)))
  const drop = (id: string) => setRunning((all) => all.filter((one) => one.id !== id))
  const underWay = useRef(0)
  const count = (step: 1 | -1) => {
    underWay.current += step
    onRunning?.(underWay.current > 0)
  }

  async function start(file: File, id: string = crypto.randomUUID()): Promise<void> {
    const checked = validateUploadFile(file, policy)
    const control = new AbortController()
    const begun: Running = { id, file, name: file.name, abort: () => control.abort() }
    const shown = checked.ok ? { ...begun, progress: 0 } : { ...begun, problem: checked.error, isRefused: true }
    setRunning((all) => [...all.filter((one) => one.id !== id), shown])
    if (!checked.ok) return
    count(1)
    try {
      const sent = await send(file, (percent) => update(id, { progress: percent / 100 }), control.signal)
      if (control.signal.aborted) return
      onAttachments((before) => [...before, sent])
      drop(id)
    } catch (error) {
      if (control.signal.aborted) return
      update(id, { progress: undefined, problem: error instanceof Error ? error.message : '' })
    } finally {
      count(-1)
    }
  }

  const room = policy.maxFiles - attachments.length - running.filter((one) => !one.problem).length
  const take = (files: File[]) => files.slice(0, Math.max(0, room)).forEach((file) => void start(file))
  const remove = (id: string) => {
    const one = running.find((upload) => upload.id === id)
    one?.abort()
    if (one) drop(id)
    else onAttachments((before) => before.filter(({ storage_key }) => storage_key !== id))
  }
  return (
    <div className={classes(settings.labelPosition === 'start' && settings.showLabels && 'is-beside')}>
      {settings.showLabels && (
        // The field itself says it to screen readers.
        <p aria-hidden className="contact-form-label">
          {field.label}
          {field.required && settings.requiredIndicator && <span> {settings.requiredIndicator}</span>}
        </p>
      )}
      <FileDrop
        hideLabel
        label={field.label}
        required={field.required}
        help={field.help || writeUploadLimits(policy)}
        problem={problem}
        multiple={policy.multiple}
        disabled={room <= 0}
        uploads={[
          ...attachments.map(({ storage_key, filename }) => ({ id: storage_key, name: filename })),
          ...running.map(({ id, name, progress, problem: wrong, isRefused }) => ({
            id,
            name,
            progress,
            problem: wrong,
            isRefused,
          })),
        ]}
        onFiles={take}
        onRetry={(id) => {
          const failed = running.find((upload) => upload.id === id)
          if (failed) void start(failed.file, id)
        }}
        onRemove={remove}
      />
    </div>
  )
}
