import type { Component } from 'vue'
import { later } from '@/components/page/later'
import { inCountry } from '@/core/account/permissions'
import { currentUser } from '@/core/account/session'
import { loadBillingSetup } from '../services'

interface Tab {
  /** Its name in the address. */
  number: number
  /** A text or a key of the dictionary. */
  title: string
  page: Component
  show: () => boolean
}

const isOwner = () => currentUser.role === 0

export const tabs: Tab[] = [
  {
    number: 0,
    title: 'PROFILE.INFORMATION.INFORMATION',
    page: later(() => import('./information/ProfileInformation.vue')),
    show: () => true,
  },
  {
    number: 2,
    title: 'PROFILE.NOTIFICATIONS.NOTIFICATIONS',
    page: later(() => import('./notifications/ProfileNotifications.vue')),
    show: isOwner,
  },
  {
    number: 3,
    title: 'PROFILE.BILLING.BILLING',
    page: later(loadBillingSetup),
    show: () => isOwner() && inCountry('MX'),
  },
  {
    number: 4,
    title: 'PROFILE.PUBLIC_PROFILE.PUBLIC_PROFILE',
    page: later(() => import('./public/ProfilePublic.vue')),
    show: isOwner,
  },
  {
    number: 5,
    title: 'PROFILE.SYSTEM.SYSTEM',
    page: later(() => import('./system/ProfileSystem.vue')),
    show: isOwner,
  },
  {
    number: 6,
    title: 'Integraciones',
    page: later(() => import('./integrations/ProfileIntegrations.vue')),
    show: () => isOwner() && !!currentUser.businessTypes?.includes('intuit'),
  },
]
