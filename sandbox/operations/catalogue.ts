/*
 * Offers a fixed list of maintenance packages and the catalogue of default parts. The packages are
 * built once when the module loads: each line carries its subtotal, and the final map adds the
 * description and the price. The catalogue of parts is read from the world at each call.
 */
import type { BasePackage } from '../../api/models/catalogue'
import { view } from '../query'
import type { Operations } from './index'

/**
 * The subtotal is worked out here, so price and quantity cannot disagree with it: four litres at
 * 145 give 580.
 */
const part = (name: string, quantity: number, price: number) => ({ name, quantity, price, subtotal: price * quantity })
const labour = (description: string, price: number) => ({ description, quantity: 1, price, subtotal: price })

/**
 * These lines are shared by several packages, as the same objects, so changing one in place would
 * change it everywhere. With the filter at 120 they come to 700, and the first package's labour of
 * 250 makes its price 950.
 */
const oil = [part('Aceite de motor 5W-30', 4, 145), part('Filtro de aceite', 1, 120)]
const filters = [part('Filtro de aire', 1, 210), part('Filtro de cabina', 1, 240)]

/** The services that every car needs after so many kilometres, offered to all workshops. */
const basePackages: BasePackage[] = [
  {
    name: 'Servicio de 5,000 km',
    periodicity: 5000,
    parts: oil,
    masters: [labour('Cambio de aceite y filtro', 250)],
  },
  {
    name: 'Servicio de 10,000 km',
    periodicity: 10000,
    parts: [...oil, ...filters],
    masters: [labour('Cambio de aceite y filtros', 350), labour('Rotación de llantas', 200)],
  },
  {
    name: 'Servicio de 20,000 km',
    periodicity: 20000,
    parts: [...oil, ...filters, part('Bujía', 4, 95)],
    masters: [labour('Afinación menor', 650), labour('Revisión de frenos', 250)],
  },
  {
    name: 'Servicio de 40,000 km',
    periodicity: 40000,
    parts: [
      ...oil,
      ...filters,
      part('Bujía', 4, 95),
      part('Líquido de frenos', 1, 130),
      part('Anticongelante', 2, 110),
    ],
    masters: [labour('Afinación mayor', 1200), labour('Cambio de líquido de frenos', 300)],
  },
].map((repair) => ({
  ...repair,
  description: `Recomendado cada ${repair.periodicity.toLocaleString('en')} km`,
  price: [...repair.parts, ...repair.masters].reduce((total, line) => total + line.subtotal, 0),
}))

export const catalogue: Operations = {
  'Package.getBasePackages': { run: () => basePackages },
  'DefaultPart.getMainCatalog': {
    run: ({ world, by }) => {
      const account = world.get('Company', by!.dataAccount)
      // A branch sees the parts of its master company; an account without a master sees its own.
      const parts = world.having('DefaultPart', 'companyId', account?.masterCompanyId ?? by!.dataAccount)
      return {
        data: parts.filter((one) => !one.deleted).map((one) => view(world, 'DefaultPart', one)),
      }
    },
  },
}
