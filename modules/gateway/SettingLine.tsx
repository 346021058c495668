import type { ReactNode } from 'react'

/** A setting that is only read, within a `dl`. */
export const SettingLine = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex min-h-10 flex-wrap items-center gap-x-4 gap-y-1 border-b py-2 last:border-0">
    <dt className="min-w-0 flex-1 basis-48 wrap-anywhere">{label}</dt>
    <dd className="tnum font-medium">{children}</dd>
  </div>
)
