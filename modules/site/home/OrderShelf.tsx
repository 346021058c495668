/*
 * Follows one order through five steps, from the deal to the payment, as a row of cards on a
 * shelf. Each step joins a card from `pieces` with a translated name, a line of text and a link to
 * its product. The contents of the cards are fixed and don't change with the language. Customer,
 * total and invoice number come back from card to card, so a change to one has to be made in the
 * others.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'

/** The customer of the order, in each piece of it. */
const Customer = () => <span className="marked">Nordhem Living</span>

/**
 * Nothing adds these up: 69,440 + 27,440 + 20,720 + 10,400 makes the 128,000 that is written out
 * as the total below and as the value of the deal. Whoever changes an amount has to change both.
 * The names are React keys and have to differ.
 */
const lines = [
  ['Dinner plate, cobalt', '69,440'],
  ['Soup bowl, celadon', '27,440'],
  ['Shelf display, oak', '20,720'],
  ['Delivery', '10,400'],
]

/** One order of the sample company, as the product shows it at each step. */
const pieces: Record<string, ReactNode> = {
  crm: (
    <>
      <p className="font-medium">Retail launch, 14 stores</p>
      <p className="text-xs">
        <Customer />
      </p>
      <p className="heading tnum mt-3 text-lg">€128,000</p>
    </>
  ),
  proposals: (
    <>
      <p className="text-xs text-muted-foreground">
        Proposal for <Customer />
      </p>
      <p className="heading mt-1 mb-2 text-xl">Store launch</p>
      {lines.map(([name, amount]) => (
        <p key={name} className="flex justify-between border-b py-1.5 text-xs">
          <span>{name}</span>
          <span className="tnum">{amount}</span>
        </p>
      ))}
      <p className="flex justify-between pt-2 text-xs font-medium">
        <span>Total</span>
        <span className="tnum">€128,000</span>
      </p>
    </>
  ),
  sign: (
    <>
      <p>Supply agreement</p>
      <p className="text-xs">
        <Customer />
      </p>
      <svg viewBox="0 0 160 50" className="my-2 h-12 w-40 border-b" aria-hidden>
        <path
          d="M4 40C16 8 24 4 22 22s-6 22 2 12 14-26 18-20-10 26 0 20 14-24 20-18-8 22 4 16 16-14 24-12 6 12 18 8 22-12 44-10"
          fill="none"
          stroke="currentColor"
          strokeWidth="1.8"
          strokeLinecap="round"
        />
      </svg>
      <p className="text-xs text-muted-foreground">Ingrid Solberg</p>
    </>
  ),
  invoicing: (
    <>
      <p className="text-xs text-muted-foreground">INV-2067</p>
      <p className="heading tnum my-1 text-2xl">€32,000</p>
      <p className="text-xs">
        <Customer />
      </p>
    </>
  ),
  accounting: (
    <>
      <p className="flex items-center justify-between gap-3 text-xs">
        <Customer />
        <bdi className="tnum font-medium">+32,000.00</bdi>
      </p>
      <p className="mt-2 flex items-center gap-1.5 text-xs text-green-text">
        <Check size={14} aria-hidden /> Matches INV-2067
      </p>
    </>
  ),
}

export function OrderShelf() {
  const { t } = useTranslation('site')
  // Each step holds the key of its card, the last part of the product's path, the name and the
  // text. The first two can differ: `proposals` leads to `/products/crm` and `sign` to
  // `/products/esignature`. The type of `pieces` accepts any string as a key, so a misspelt one
  // isn't reported and leaves an empty card.
  const steps = [
    ['crm', 'crm', t('productShowcase.crm', 'CRM'), t('productShowcase.crmText', 'The deal is won')],
    [
      'proposals',
      'crm',
      t('productShowcase.proposals', 'Proposals'),
      t('productShowcase.proposalsText', 'Its items are the prices'),
    ],
    ['sign', 'esignature', t('productShowcase.sign', 'Sign'), t('productShowcase.signText', 'Signed in the browser')],
    [
      'invoicing',
      'invoicing',
      t('productShowcase.invoicing', 'Invoicing'),
      t('productShowcase.invoicingText', 'Filled from the proposal'),
    ],
    [
      'accounting',
      'accounting',
      t('productShowcase.accounting', 'Accounting'),
      t('productShowcase.accountingText', 'The payment finds its invoice'),
    ],
  ] as const
  // Every step takes two rows of the shared grid, one for the card and one for the shelf. Through
  // the subgrid the highest card sets the first row for all, and `self-end` puts the lower ones
  // down on the shelf. The grid has five columns, so a sixth step would begin a new pair of rows
  // unless the number is changed, too. Where the row is wider than the window, it scrolls
  // sideways.
  return (
    <section className="bg-card pt-20 pb-16 lg:pt-28 lg:pb-24">
      <div className="site-edge flex justify-between gap-x-16 gap-y-4 max-lg:flex-col lg:items-end">
        <h2 className="site-head">{t('productShowcase.title', 'Nobody types it twice')}</h2>
        <p className="site-text text-muted-foreground lg:w-85">
          {t(
            'productShowcase.description',
            'An order keeps its customer, its prices and its files from the first call to the last payment.',
          )}
        </p>
      </div>
      <ScrollRegion className="scene mt-14 overflow-x-auto">
        <ol className="site-edge grid w-max min-w-full grid-cols-[repeat(5,auto)] justify-between gap-x-8 overflow-x-clip">
          {steps.map(([piece, product, name, text]) => (
            <li key={piece} className="row-span-2 grid grid-rows-subgrid">
              <div className="relative z-1 w-55 self-end rounded-t-md border border-b-0 bg-card p-4 text-sm shadow-md">
                {pieces[piece]}
              </div>
              <div className="shelf relative pt-8">
                <SiteLink to={`/products/${product}`} className="site-name hover:underline">
                  {name}
                </SiteLink>
                <p className="text-lg text-muted-foreground">{text}</p>
              </div>
            </li>
          ))}
        </ol>
      </ScrollRegion>
    </section>
  )
}
