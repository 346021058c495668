import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { useAccountEnhancer } from './useAccountEnhancer'

/** Offers what the own website of a company says beside what is stored. */
export function EnhanceCompany({ companyId }: { companyId: string }) {
  const { t } = useTranslation('crm')
  const enhancer = useAccountEnhancer(companyId)
  return (
    <>
      <Button icon={Sparkles} loading={enhancer.isEnriching} onClick={() => enhancer.enrich('all')}>
        {t('accountEnhancer.open', 'Enhance')}
      </Button>
      {enhancer.result && <Proposed result={enhancer.result} enhancer={enhancer} />}
    </>
  )
}

type Result = FunctionAnswer<'enrich-company'>
type ProposedProps = { result: Result; enhancer: ReturnType<typeof useAccountEnhancer> }

function Proposed({ result: { changes, pages }, enhancer }: ProposedProps) {
  const { t } = useTranslation('crm')
  const [accepted, setAccepted] = useState<ReadonlySet<string>>(() => new Set())
  const names: Record<string, string> = {
    name: t('name', 'Name'),
    industry: t('industry', 'Industry'),
    size: t('size', 'Size'),
    phone: t('phone', 'Phone'),
    email: t('email', 'Email'),
    headquarters: t('headquarters', 'Headquarters'),
    social_linkedin: t('linkedin', 'LinkedIn'),
    social_twitter: t('twitter', 'X'),
    notes: t('notes', 'Notes'),
  }
  const site = URL.parse(pages[0] ?? '')?.host ?? ''
  const title = t('accountEnhancer.title', 'What {{site}} says', { site })
  if (changes.length === 0) {
    return (
      <Dialog
        title={title}
        text={t('accountEnhancer.nothing', 'Nothing new was found there')}
        onClose={enhancer.reset}
      />
    )
  }
  const toggle = (field: string, isOn: boolean) =>
    setAccepted(new Set(isOn ? [...accepted, field] : [...accepted].filter((one) => one !== field)))
  const apply = async () => {
    const taken = changes.filter(({ field }) => accepted.has(field))
    const values = Object.fromEntries(taken.map(({ field, proposed }) => [field, proposed]))
    const isDone = await enhancer.applyChanges(values).then(
      () => true,
      () => false,
    )
    if (!isDone) return
    showToast({
      title: t('accountEnhancer.applied', {
        defaultValue_one: '1 field updated',
        defaultValue_other: '{{count}} fields updated',
        count: taken.length,
      }),
    })
    enhancer.reset()
  }
  return (
    <Dialog
      size="lg"
      title={title}
      text={t('accountEnhancer.choose', 'Choose what you want to use')}
      onClose={enhancer.reset}
      action={{
        label: t('accountEnhancer.apply', 'Use these'),
        loading: enhancer.isApplying,
        disabled: accepted.size === 0,
        onClick: () => void apply(),
      }}
    >
      <ul className="divide-y">
        {changes.map(({ field, current, proposed }) => (
          <li key={field} className="grid gap-x-4 gap-y-1 py-3 text-sm sm:grid-cols-[140px_1fr_1fr]">
            <Checkbox
              label={names[field] ?? field}
              value={accepted.has(field)}
              onChange={(isOn) => toggle(field, isOn)}
            />
            <span className="min-w-0 wrap-anywhere text-muted-foreground max-sm:ps-6.5">
              {current || t('accountEnhancer.empty', 'Empty')}
            </span>
            <span className="min-w-0 font-medium wrap-anywhere max-sm:ps-6.5">{proposed}</span>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
