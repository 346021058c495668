import { ChevronRight } from 'lucide-react'

type Props = { text?: string; link?: { label: string; href: string; target?: string } }

/** What has changed since somebody looked, where they are about to tap. */
export const CheckoutNotice = ({ text, link }: Props) =>
  text ? (
    <div role="alert" className="mb-4 rounded-md bg-amber-soft px-4 py-3 text-amber-text">
      {text}
      {link && (
        <a href={link.href} target={link.target} className="mt-1 flex items-center gap-1 font-medium underline">
          {link.label}
          <ChevronRight size={16} className="rtl:-scale-x-100" aria-hidden />
        </a>
      )}
    </div>
  ) : null
