import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { changeInPercent, formatAdMoney, writeAdBudget } from './ads'

/** A raise beyond this per cent is asked about first. */
const quietRaise = 25

type Raise = {
  campaign: { name: string; budget_amount: number; budget_type: string; currency: string }
  amount: number
}

/** True once the person is sure of all budgets that would rise by much. */
export function useAskAboutRaises() {
  const { t, i18n } = useTranslation('ads')
  return async (changes: Raise[]): Promise<boolean> => {
    const raiseOf = ({ campaign, amount }: Raise) => changeInPercent(campaign.budget_amount, amount) ?? 0
    const large = changes.filter((one) => raiseOf(one) > quietRaise)
    const [first] = large
    if (!first) return true
    const share = new Intl.NumberFormat(i18n.language, { style: 'percent' })
    const texts = large.map(({ campaign: { name, budget_amount: before, budget_type, currency }, amount }) => {
      return t('raiseText', '{{name}} may then cost {{after}} in place of {{before}}.', {
        name,
        before: formatAdMoney(before, { currency }),
        after: writeAdBudget(budget_type, formatAdMoney(amount, { currency })),
      })
    })
    return askToConfirm({
      title:
        large.length === 1
          ? t('raiseTitle', 'Raise the budget by {{percent}}?', { percent: share.format(raiseOf(first) / 100) })
          : t('raiseSeveral', 'Raise {{count}} budgets by more than {{percent}}?', {
              count: large.length,
              percent: share.format(quietRaise / 100),
            }),
      text: texts.join(' '),
      action: t('raiseBudget', 'Raise budget'),
      danger: false,
    })
  }
}
