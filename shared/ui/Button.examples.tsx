import { Plus } from 'lucide-react'
import { Button, type ButtonSize, type ButtonVariant } from './Button'

const variants: ButtonVariant[] = ['primary', 'secondary', 'ghost', 'soft', 'danger', 'link']
const sizes: ButtonSize[] = ['lg', 'md', 'sm', 'xs']

export default function ButtonExamples() {
  return (
    <div className="grid gap-3">
      {variants.map((variant) => (
        <div key={variant} className="flex flex-wrap items-center gap-2">
          {sizes.map((size) => (
            <Button key={size} variant={variant} size={size} icon={Plus}>
              Create
            </Button>
          ))}
          <Button variant={variant} disabled>
            Create
          </Button>
          <Button variant={variant} loading>
            Create
          </Button>
        </div>
      ))}
    </div>
  )
}
