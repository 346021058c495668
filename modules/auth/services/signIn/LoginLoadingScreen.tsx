import { AppLogoMark } from '~/shared/ui/AppLogoMark'

/** Covers the page while somebody is signed in, from a third of a second on: what is faster needs no word. */
export function LoginLoadingScreen({ message }: { message?: string }) {
  return (
    <output
      className="fixed inset-0 z-modal flex animate-fade flex-col items-center justify-center gap-6 bg-background"
      style={{ animationDelay: '300ms', animationFillMode: 'backwards' }}
    >
      <span className="relative flex size-16 items-center justify-center">
        <AppLogoMark size={32} />
        <span className="absolute inset-0 animate-spin rounded-full border-2 border-border border-t-primary" />
      </span>
      <span className="text-base text-muted-foreground">{message}</span>
    </output>
  )
}
