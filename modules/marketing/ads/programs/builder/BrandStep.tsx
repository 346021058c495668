import { useMutation } from '@tanstack/react-query'
import { WandSparkles } from 'lucide-react'
import { useState } from 'react'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wholeProgram, type GeneratedAdProgram } from '~/packages/core/marketing/programs/generatedProgram'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { EditableChipList } from '~/modules/marketing/ads/programs/review/EditableChipList'
import { InlineEditableText } from '~/modules/marketing/ads/programs/review/InlineEditableText'
import { withWebsite } from '~/modules/marketing/ads/programs/programs'
import { useProgramRefresh } from '~/modules/marketing/ads/programs/useProgramChanges'
import { FieldPlace } from './FieldPlace'
import { GoalField } from './GoalField'
import type { StepProps } from './stepProps'

type Props = StepProps & { /** Begins anew with what is stored. */ onFilled: () => void }

/** Who speaks in the ads, and what they must not say. */
export function BrandStep({ program, draft, onFilled }: Props) {
  const { t } = useTranslation('adPrograms')
  const { spec, change, generated } = draft
  const { brand } = spec
  const set = (changes: Partial<typeof brand>) => change({ brand: { ...brand, ...changes } })
  return (
    <div className="max-w-form">
      <Research {...{ program, draft, onFilled }} />
      <div className="mt-8 grid gap-4 sm:grid-cols-2">
        <FieldPlace name="brand.productName">
          <TextField
            label={t('brand.product', 'Product or brand')}
            maxLength={100}
            value={brand.productName ?? ''}
            onChange={(productName) => set({ productName })}
          />
        </FieldPlace>
        <FieldPlace name="brand.valueProposition">
          <TextField
            label={t('brand.pitch', 'What it is, in one line')}
            maxLength={300}
            value={brand.valueProposition ?? ''}
            onChange={(valueProposition) => set({ valueProposition })}
          />
        </FieldPlace>
      </div>
      {generated && <Summary generated={generated} onChange={(next) => change({ generated: next })} />}
    </div>
  )
}

/** Website and goal are all that a proposal needs. */
function Research({ program, draft, onFilled }: Pick<Props, 'program' | 'draft' | 'onFilled'>) {
  const { t } = useTranslation('adPrograms')
  const refresh = useProgramRefresh()
  const { spec, change, save } = draft
  const { brand, objective } = spec
  const [isTried, setTried] = useState(false)
  const website = safeWebAddress(brand.websiteUrl)
  const fill = useMutation({
    mutationFn: async () => {
      await save()
      const order = { program_id: program.id, website, goal: objective.primary }
      return callFunction('ad-program-research', order)
    },
    onSuccess: async ({ could_read_site: isRead }) => {
      await refresh('ad-campaign-programs', 'ad-program-spec-current')
      onFilled()
      if (isRead) return
      showToast({
        title: t('brand.siteUnread', 'The website could not be read'),
        text: t('brand.fromProfile', 'The proposal comes from your business profile.'),
      })
    },
    meta: { failureTitle: t('brand.notFilled', 'No proposal could be made') },
  })
  return (
    <div className="grid gap-4 sm:grid-cols-[1fr_13rem]">
      <FieldPlace name="brand.websiteUrl">
        <TextField
          label={t('brand.website', 'Website')}
          inputMode="url"
          placeholder="https://"
          value={brand.websiteUrl ?? ''}
          problem={isTried && !website ? t('brand.websiteNeeded', 'Type the address of your website') : undefined}
          onChange={(typed) => change(withWebsite(spec, typed.trim()))}
          onBlur={() => website && change(withWebsite(spec, website))}
        />
      </FieldPlace>
      <GoalField draft={draft} />
      <div className="sm:col-span-2">
        <Button
          icon={WandSparkles}
          loading={fill.isPending}
          onClick={() => {
            setTried(true)
            return website ? fill.mutateAsync() : undefined
          }}
        >
          {t('brand.fill', 'Propose a program')}
        </Button>
        <p className="mt-1.5 text-xs text-muted-foreground">
          {t('brand.fillHelp', 'Reads your website and business profile. What you have written stays.')}
        </p>
      </div>
    </div>
  )
}

type SummaryProps = { generated: GeneratedAdProgram; onChange: (generated: GeneratedAdProgram) => void }

/** What was found out about the company, put right where it stands. */
function Summary({ generated, onChange }: SummaryProps) {
  const { t } = useTranslation('adPrograms')
  const { brandSummary, compliance } = wholeProgram(generated)
  const about = (changes: Partial<typeof brandSummary>) =>
    onChange({ ...generated, brandSummary: { ...brandSummary, ...changes } })
  const texts = [
    ['companyDescription', t('brand.company', 'The company'), true],
    ['idealCustomerProfile', t('brand.customers', 'Its customers'), false],
    ['industryVertical', t('brand.industry', 'Industry'), false],
    ['brandTone', t('brand.tone', 'Tone'), false],
  ] as const
  return (
    <>
      <h3 className="heading mt-8 text-lg">{t('brand.summary', 'Summary')}</h3>
      <dl className="mt-3 grid gap-x-4 gap-y-3 text-sm sm:grid-cols-[9rem_1fr]">
        {texts.map(([field, label, multiline]) => (
          <div key={field} className="contents">
            <dt className="py-0.5 text-muted-foreground">{label}</dt>
            <dd className="min-w-0">
              <InlineEditableText
                {...{ label, multiline }}
                value={brandSummary[field]}
                onSave={(text) => about({ [field]: text })}
              />
            </dd>
          </div>
        ))}
        <dt className="py-0.5 text-muted-foreground">{t('brand.benefits', 'Why people choose it')}</dt>
        <dd className="min-w-0">
          <EditableChipList
            label={t('brand.benefits', 'Why people choose it')}
            items={brandSummary.keyBenefits}
            onUpdate={(keyBenefits) => about({ keyBenefits })}
          />
        </dd>
      </dl>
      <h3 className="heading mt-8 text-lg">{t('brand.claims', 'What must not be claimed')}</h3>
      <p className="mt-1 mb-3 text-sm text-muted-foreground">
        {t(
          'brand.claimsText',
          'Networks refuse such ads. Nothing here is checked for you: keep it in mind while you write.',
        )}
      </p>
      <EditableChipList
        variant="destructive"
        label={t('brand.claims', 'What must not be claimed')}
        items={compliance.restrictedClaims}
        onUpdate={(restrictedClaims) => onChange({ ...generated, compliance: { ...compliance, restrictedClaims } })}
      />
    </>
  )
}
