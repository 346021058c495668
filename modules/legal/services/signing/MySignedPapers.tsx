import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mySignedPapersQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'

/** What the person has signed, each with the way to their copy. */
export function MySignedPapers() {
  const { t } = useTranslation('esignature')
  const { data = [] } = useQuery(mySignedPapersQuery(useUserId()))
  const { open, opening } = useOpenSigning()
  if (data.length === 0) return null
  return (
    <section aria-labelledby="signed-papers" className="rounded-lg border bg-card">
      <h2 id="signed-papers" className="px-4 pt-3 text-sm font-semibold">
        {t('signedByYou', 'Signed by you')}
      </h2>
      <ul className="max-h-72 divide-y overflow-y-auto">
        {data.map(({ signer_id, name, workspace, signed_at }) => (
          <li key={signer_id} className="flex items-center gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{name}</span>
              <span className="block truncate text-xs text-muted-foreground">
                {workspace}, <Day value={signed_at} />
              </span>
            </span>
            <Button size="sm" icon={FileText} loading={opening === signer_id} onClick={() => open(signer_id)}>
              {t('yourCopy', 'Your copy')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
