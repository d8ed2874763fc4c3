import type { ChecklistItem, Service } from '@api/models/services'
import { TokenStore } from '@api/session'
import { ConfigItemsService } from '@/core/account/configItems'
import { edition } from '@/core/platform/edition'

/** The part of a checklist that concerns a type of vehicle. */
export const itemsFor = <T extends { vehicleTypeShow?: number[] }>(
  list: readonly T[],
  vehicleType: number | null | undefined,
): T[] => list.filter((item) => item.vehicleTypeShow?.includes(Number(vehicleType)))

type Received = Pick<Service, 'receptionTemplate' | 'receptionTemplateId'>

async function readTemplate({ receptionTemplateId }: Received) {
  const templates = await ConfigItemsService.getItem('RECEPTION_VALUES_TEMPLATES')
  return templates?.find(({ id }) => String(id) === String(receptionTemplateId))
}

/** The checklist that an order was received with, or the edition's if the workshop has deleted its own. */
export async function receptionList(order: Received): Promise<readonly ChecklistItem[]> {
  // Visitors get theirs with the order: they may not read the workshop's checklists.
  const mayRead = order.receptionTemplateId && TokenStore.accessTokenId
  const template = order.receptionTemplate ?? (mayRead ? await readTemplate(order) : undefined)
  return template?.options ?? edition.reception_values
}
