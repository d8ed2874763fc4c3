import { fileUrl } from '@api/files'
import { DOMAINS, type Edition } from '@/tables/editions'
import { GENERAL_RECEPTION_VALUES, VENDRA_GENERAL_RECEPTION_VALUES } from '@/tables/receptionChecklists'
import {
  CUSTOM_BRANDS,
  RECEPTION_MARK_ICONS,
  VEHICLE_TYPES,
  VEHICLES_TYPE_LIST,
  VENDRA_VEHICLE_TYPES,
  VENDRA_VEHICLES_TYPE_LIST,
} from '@/tables/vehicles'

/** The edition served under a host name, with its vehicles and its reception checklist. */
export function editionOf(host: string) {
  const entries: Record<string, Edition> = DOMAINS
  const entry: Edition = entries[host.split('.')[0]!] ?? DOMAINS.app
  const partner = entry === DOMAINS.vendra
  return {
    ...entry,
    /** The partner works on trucks and buses of fixed makes and keeps its own papers. */
    partner,
    vehicle_types: partner ? VENDRA_VEHICLE_TYPES : VEHICLE_TYPES,
    vehicles_type_list: partner ? VENDRA_VEHICLES_TYPE_LIST : VEHICLES_TYPE_LIST,
    reception_values: partner ? VENDRA_GENERAL_RECEPTION_VALUES : GENERAL_RECEPTION_VALUES,
    /** Makes and models in place of the server's catalogue. */
    brands: partner ? CUSTOM_BRANDS : undefined,
    reception_mark_icons: partner ? RECEPTION_MARK_ICONS : [],
  }
}

// The phone app is served under "localhost" and so gets the standard edition.
export const edition = editionOf(location.hostname)

/** The picture of a workshop, the product's own for one without. */
export const logoOf = (workshop?: { image?: string | null }) =>
  workshop?.image ? fileUrl(workshop.image) : `assets/images/${DOMAINS.app.logo}`
