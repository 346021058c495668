import { useState } from 'react'
import { MoneyField } from './MoneyField'

export default function MoneyFieldExamples() {
  const [amount, setAmount] = useState<number | null>(24000)
  const [currency, setCurrency] = useState('EUR')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <MoneyField
        label="Value"
        value={amount}
        onChange={setAmount}
        currency={currency}
        currencies={['EUR', 'NOK', 'SEK', 'JPY']}
        onCurrencyChange={setCurrency}
      />
      <MoneyField label="Price" required currency="NOK" value={amount} onChange={setAmount} />
    </div>
  )
}
