/*
 * Asks for an address, a depth and a limit of pages, then starts the import and shows its progress
 * in place of the form. The id of the run is made here before the request leaves, so `RunProgress`
 * can follow the run while the request is still open. A failure brings the form back with its
 * values, and success leaves the progress in view until the caller takes it away through `onDone`.
 */
import { Globe } from 'lucide-react'
import { useState } from 'react'
import { RunProgress } from '~/modules/knowledge/sources/runs/RunProgress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useIngestWebsite } from './useIngestWebsite'

/** People leave out the beginning of an address. */
function isAddress(text: string): boolean {
  const url = URL.parse(/^\w+:\/\//.test(text) ? text : `https://${text}`)
  // `URL.parse` gives null for what it cannot read, where the constructor would throw. The dot
  // turns down single words such as `localhost`.
  return url !== null && /^https?:$/.test(url.protocol) && url.hostname.includes('.')
}

type Props = { hasIntro?: boolean; onBegin?: () => void; onDone: () => void }

/** Which website, how deep and how much of it. */
export function WebsiteImportForm({ hasIntro = true, onBegin, onDone }: Props) {
  const { t } = useTranslation('kb')
  const { website } = useWorkspaceSettings('company_details').settings
  const ingest = useIngestWebsite()
  const [jobId, setJobId] = useState('')
  // The saved website of the company fills the address if it is text. The depth is a string
  // because the options of the select are, and pages may be null while the number field is empty.
  const form = useForm(
    { url: typeof website === 'string' ? website : '', depth: '3', pages: 50 as number | null },
    ({ url, pages }) => ({
      url: !isAddress(url.trim()) && t('website.noAddress', 'Enter the address of a website, such as company.example'),
      pages: !pages && t('website.noNumber', 'Enter a number from 1 to 500'),
    }),
  )
  // Both the button and the Enter key come here. With a value that does not pass, nothing is sent
  // and no id is made.
  const begin = () => {
    if (!form.check()) return undefined
    const { url, depth, pages } = form.values
    const id = crypto.randomUUID()
    setJobId(id)
    onBegin?.()
    // The address goes out trimmed but otherwise as typed: the https that `isAddress` tries is not
    // added. Null pages were refused by the check, so the 50 only satisfies the type.
    const wish = { url: url.trim(), maxDepth: Number(depth), maxPages: pages ?? 50, jobId: id }
    // `mutateAsync` rejects on failure, and the hook has told of it by then. Without the second
    // handler, a start by the Enter key would leave an unhandled rejection.
    return ingest.mutateAsync(wish).then(onDone, () => undefined)
  }
  // Success counts as well as pending, or the empty-handed form would flash up between the end of
  // the run and the close.
  if (ingest.isPending || ingest.isSuccess) return <RunProgress id={jobId} />
  return (
    <div className="grid gap-4">
      {hasIntro && (
        <p className="text-sm text-muted-foreground">
          {t(
            'website.intro',
            'Crawl a website and turn each page into knowledge base pages your AI can use. Re-run anytime to refresh — it replaces the pages from that site.',
          )}
        </p>
      )}
      <TextField
        {...form.field('url')}
        label={t('website.address', 'Address')}
        placeholder="company.example"
        inputMode="url"
        onKeyDown={({ key }) => key === 'Enter' && void begin()}
        required
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...form.field('depth')}
          label={t('website.depth', 'Which pages')}
          options={[
            { value: '0', label: t('website.depth0', 'Only this one') },
            { value: '1', label: t('website.depth1', 'Those it links to, too') },
            { value: '2', label: t('website.depth2', 'Up to two links away') },
            { value: '3', label: t('website.depth3', 'Up to three links away') },
            { value: '5', label: t('website.depth5', 'Up to five links away') },
          ]}
        />
        <NumberField
          {...form.field('pages')}
          label={t('website.pages', 'At most')}
          min={1}
          max={500}
          decimals={0}
          unit={t('website.pagesUnit', 'pages')}
        />
      </div>
      <div className="flex justify-end">
        <Button variant="primary" icon={Globe} loading={ingest.isPending} onClick={begin}>
          {t('website.import', 'Import website')}
        </Button>
      </div>
    </div>
  )
}
