import { createContext, useContext } from 'react'
import type { CustomersOnboardingData } from './welcome'

export type CustomersOnboardingWizard = {
  data: CustomersOnboardingData
  /** What is typed stays in this browser until its step is left. */
  updateData: (
    change: Partial<CustomersOnboardingData> | ((data: CustomersOnboardingData) => CustomersOnboardingData),
  ) => void
  currentStep: number
  /** Stores the choices and the place, so that one goes on there on any device. */
  setCurrentStep: (step: number) => void
  /** Stores the name, logo, colour and contact details of the company, or one of them alone. */
  saveBasics: (only?: 'businessEmail') => Promise<void>
  /** Switches the chosen apps on, and those off that are neither chosen nor in use. */
  saveApps: (presetKey?: string) => Promise<void>
  finish: () => Promise<void>
}

export const CustomersOnboardingContext = createContext<CustomersOnboardingWizard | null>(null)

export function useCustomersOnboardingWizard(): CustomersOnboardingWizard {
  const wizard = useContext(CustomersOnboardingContext)
  if (!wizard) throw new Error('This belongs into the wizard')
  return wizard
}
