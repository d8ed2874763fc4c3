import { ref } from 'vue'
import { Codigo } from '@api/models/catalogue'
import { useFilling } from '@/core/screen/form'
import { useLatest } from '@/core/screen/latest'
import { postalCode } from './fieldRules'

interface Address {
  zip?: string
  state?: string
  city?: string
  delegacion?: string
  localidad?: string
  country?: string
}

/**
 * Fills an address in México from its postal code and locks what was filled. Call `findZip` whenever the code changes. An
 * unknown code changes nothing, and an incomplete one only unlocks the fields.
 */
export function usePostalCode(address: Address) {
  const locked = ref(false)
  const latest = useLatest()
  const fill = useFilling()

  /** With `onlyEmpty` what is stored already stays. */
  async function findZip(onlyEmpty = false) {
    const { zip, country } = address
    const isAbroad = !!country && country !== 'México'
    if (!zip || postalCode(zip) !== true || isAbroad) {
      locked.value = false
      return
    }
    const [found] = await latest(() => Codigo.find({ filter: { where: { cp: zip }, limit: 1 } })).catch(() => [])
    if (!found || address.zip !== zip) return
    const { estado: state, ciudad: city, municipio: delegacion, asentamiento: localidad } = found
    const answer = { state, city, delegacion, localidad, country: 'México' }
    const isWanted = ([field]: [string, unknown]) => !onlyEmpty || !address[field as keyof Address]
    fill(() => Object.assign(address, Object.fromEntries(Object.entries(answer).filter(isWanted))))
    locked.value = true
  }
  return { locked, findZip }
}
