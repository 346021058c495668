/*
 * Leads through adding a phone number: bringing one's own, taking one that the account holds, or
 * buying one. `numberPurchaseReducer` keeps the step; the mutation `take` serves both held and
 * bought numbers, then refreshes the lists and hands the id to `onTaken`. Three states beside the
 * reducer put another dialog in place of this one, for interest in a country, a required address
 * or an own number. They leave the step alone, so closing the first two leads back to the same
 * point.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { PhoneForwarded, Search } from 'lucide-react'
import { useReducer, useState } from 'react'
import {
  NumberFinder,
  type NumberForSale,
  type NumberKind,
  numbersForSaleQuery,
  type OwnedNumber,
  writePrice,
} from '~/modules/phones/services/calls/NumberFinder'
import { nextPart } from '~/packages/core/boot/promptPart'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { browserCountry } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readEdgeFunctionError } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { QuickActionCard } from '~/shared/ui/QuickActionCard'
import { showToast } from '~/shared/ui/showToast'
import { AddOwnNumber } from './AddOwnNumber'
import { type Country, numberPurchaseReducer, usualKind } from './numberPurchase'
import { numberLists } from './numbersData'

/**
 * This dialog and the next are imported dynamically, as the wizard shows them only when an address
 * is required or a country has no numbers to offer.
 */
const AddressDialog = nextPart(() =>
  import('~/modules/phones/calls/profile/AddressDialog').then((file) => file.AddressDialog),
)
const InterestDialog = nextPart(() => import('./InterestDialog').then((file) => file.InterestDialog))

type Props = {
  onClose: () => void
  /** Opens a number that is to be set up. */
  onTaken: (numberId: string) => void
  /** Opens one that is still to be proven. */
  onBrought: (numberId: string) => void
}
/**
 * Comes in two forms, told apart by the presence of `owned`. A number for sale also needs its
 * kind.
 */
type Wish = { country: Country } & ({ owned: OwnedNumber } | { number: NumberForSale; type: NumberKind })

/** The way to a number: one's own, one that the account holds, or one that is bought for a price that stands there. */
export function NumberPurchaseWizard({ onClose, onTaken, onBrought }: Props) {
  const { t, i18n } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const homeCountry = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  const queryClient = useQueryClient()
  // The step decides which fields the state has, for example `number` at `confirm` and `owned` at
  // `confirmOwned`. That is why the code tests `state.step` before it reads them.
  const [state, dispatch] = useReducer(numberPurchaseReducer, { step: 'intent' })
  const [isBringing, setBringing] = useState(false)
  const [needsAddress, setNeedsAddress] = useState(false)
  const [wanted, setWanted] = useState<Country>()

  // `invalidateQueries` matches the start of a key, so the name of a list reaches its queries
  // whatever follows in their keys. The promise settles once those in use have been fetched again,
  // which lets callers wait for fresh lists.
  const refresh = () =>
    Promise.all([...numberLists, 'numbers-for-sale'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  const take = useMutation({
    // `country` is taken out first, so `wish` holds only what differs between the two forms. A
    // held number is sent with `skipPurchase: true`, one for sale with its number and kind.
    mutationFn: ({ country, ...wish }: Wish) =>
      callFunction('telecom-purchase-number', {
        workspaceId,
        countryCode: country.code,
        ...('owned' in wish
          ? { ...wish.owned, skipPurchase: true }
          : { phoneNumber: wish.number.phoneNumber, type: wish.type }),
      }),
    onSuccess: async ({ phoneNumber, phoneNumberId, isTestNumber }) => {
      dispatch({ type: 'purchased', phoneNumberId, phoneNumber })
      showToast({
        title: isTestNumber
          ? t('phone:platformNumbers.testNumberAddedTitle', 'Test number added!')
          : t('phone:platformNumbers.numberAddedTitle', 'Number added!'),
        text: t('phone:platformNumbers.numberAddedDesc', '{{phoneNumber}} has been added to your workspace.', {
          phoneNumber: formatPhoneForDisplay(phoneNumber),
        }),
      })
      // The lists come before `onTaken`, so the new number is among them when the caller opens it.
      // Without the wait, a lookup by id such as that of `NumberPart` could find nothing.
      await refresh()
      onTaken(phoneNumberId)
    },
    // A failed call whose body has a `requires` key opens the address dialog; any other failure
    // leaves it closed. `Object` is needed because `in` throws on null or plain text, which it
    // turns into an object.
    onError: async ({ cause }) => setNeedsAddress('requires' in Object((await readEdgeFunctionError(cause)).body)),
    meta: { failureTitle: t('phone:platformNumbers.failedToAddNumber', 'Failed to add number') },
  })

  // The workspace's country comes first, then the browser's, then `GB`, so the search has a
  // country to start from. The query below asks with the same code, and telephony counts as
  // connected unless the answer says otherwise, also while it loads.
  const code = homeCountry || browserCountry() || 'GB'
  // What is asked first is known by then, or that nobody can answer.
  const isConnected = useQuery(numbersForSaleQuery(workspaceId, code, usualKind(code))).data?.isConnected !== false
  // Worked out once for the confirmation text and the buy button, so both show the same price.
  const price = state.step === 'confirm' ? writePrice(i18n.language, state.number) : undefined
  const chosen =
    state.step === 'confirm' ? state.number.phoneNumber : state.step === 'confirmOwned' ? state.owned.phoneNumber : ''
  // They take the place of this dialog, which then goes on where it was.
  if (wanted) return <InterestDialog country={wanted} onClose={() => setWanted(undefined)} />
  // Not every step has a country, which the address dialog needs. Closing it only clears the flag:
  // the purchase is not repeated by itself, but the confirmation is shown again and can be used
  // once more.
  if (needsAddress && 'country' in state)
    return (
      <AddressDialog
        profile={{ country: state.country.code }}
        kind={'type' in state ? state.type : undefined}
        onClose={() => setNeedsAddress(false)}
      />
    )
  // Stands after the test for `wanted`, so `onMissing` can bring up the interest dialog while
  // `isBringing` stays true. Closing that dialog then leads back to the own number and not to the
  // first step.
  if (isBringing)
    return (
      <AddOwnNumber
        onAdded={async (id) => {
          // As after a purchase, the lists are refreshed before the number is opened.
          await refresh()
          onBrought(id)
        }}
        onMissing={setWanted}
        onBack={() => setBringing(false)}
        onClose={onClose}
      />
    )
  return (
    <Dialog
      title={t('numbers.add', 'Add number')}
      onClose={onClose}
      footer={
        state.step !== 'intent' && (
          <span className="flex w-full justify-end gap-2">
            <Button variant="ghost" onClick={() => dispatch({ type: 'back' })}>
              {t('common:back', 'Back')}
            </Button>
            {state.step === 'confirm' && (
              <Button
                variant="primary"
                loading={take.isPending}
                onClick={() => take.mutate({ country: state.country, number: state.number, type: state.type })}
              >
                {t('numbers.buyFor', 'Buy for {{price}} a month', { price })}
              </Button>
            )}
            {state.step === 'confirmOwned' && (
              <Button
                variant="primary"
                loading={take.isPending}
                onClick={() => take.mutate({ country: state.country, owned: state.owned })}
              >
                {t('numbers.take', 'Add')}
              </Button>
            )}
          </span>
        )
      }
    >
      {state.step === 'intent' && (
        <div className="grid gap-3">
          <QuickActionCard
            icon={PhoneForwarded}
            label={t('numbers.bring', 'Use your own number')}
            description={t('numbers.bringText', 'You keep your phone company, and it forwards your calls')}
            onClick={() => setBringing(true)}
          />
          <QuickActionCard
            icon={Search}
            label={t('numbers.get', 'Get a new number')}
            description={
              isConnected
                ? t('numbers.getText', 'Choose one by country, and see what it costs')
                : t('phone.notConnected', 'Telephony is not connected')
            }
            onClick={() => dispatch({ type: 'pick_country', country: { code, name: code }, kind: usualKind(code) })}
          />
        </div>
      )}
      {state.step === 'search' && (
        <NumberFinder
          workspaceId={workspaceId}
          start={{ country: state.country.code, type: state.type }}
          action={t('numbers.take', 'Add')}
          onChoose={(owned, country) => {
            // The finder passes on the country it was showing, which may differ from the one it
            // started with, so that is stored before the number. React applies the two actions in
            // order, and the second works on the result of the first.
            dispatch({ type: 'pick_country', country, kind: state.type })
            dispatch({ type: 'pick_owned', owned })
          }}
          onBuy={(number, country, kind) => {
            // Here the kind comes from the finder as well, whereas a held number keeps the kind in
            // the state.
            dispatch({ type: 'pick_country', country, kind })
            dispatch({ type: 'pick_number', number })
          }}
          whenNone={(country) => (
            <Button onClick={() => setWanted(country)}>{t('numbers.tellMe', 'Tell me when there are some')}</Button>
          )}
        />
      )}
      {(state.step === 'confirm' || state.step === 'confirmOwned') && (
        <ChosenNumber number={chosen}>
          {state.step === 'confirm'
            ? t('numbers.buyText', '{{countryName}}, {{price}} a month until you release it at the provider', {
                countryName: state.country.name,
                price,
              })
            : t('numbers.held', 'In the account already')}
        </ChosenNumber>
      )}
    </Dialog>
  )
}

/**
 * Serves both confirmation steps, with the sentence that fits the step below the number. `bdi`
 * isolates the number's direction, so that a leading plus does not move to the other end in a
 * right-to-left language.
 */
const ChosenNumber = ({ number, children }: { number: string; children: string }) => (
  <div className="grid gap-3 text-sm">
    <p className="heading tnum text-xl">
      <bdi>{formatPhoneForDisplay(number)}</bdi>
    </p>
    <p className="text-muted-foreground">{children}</p>
  </div>
)
