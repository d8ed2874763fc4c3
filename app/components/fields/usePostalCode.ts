import { ref } from 'vue'
import { Codigo } from '@api/models/catalogue'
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
 * Fills an address from its postal code and locks what was filled. Call `findZip` whenever the code changes. An unknown
 * code changes nothing, and an incomplete one only unlocks the fields.
 */
export function usePostalCode(address: Address) {
  const locked = ref(false)
  const latest = useLatest()

  async function findZip() {
    const { zip } = address
    if (!zip || postalCode(zip) !== true) {
      locked.value = false
      return
    }
    const [found] = await latest(() => Codigo.find({ filter: { where: { cp: zip }, limit: 1 } })).catch(() => [])
    if (!found || address.zip !== zip) return
    const { estado: state, ciudad: city, municipio: delegacion, asentamiento: localidad } = found
    Object.assign(address, { state, city, delegacion, localidad, country: 'México' })
    locked.value = true
  }
  return { locked, findZip }
}
