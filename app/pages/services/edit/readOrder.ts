import { Company } from '@api/models/accounts'

/** The order with its repairs and their lines, and with its vehicle, whoever has that by now. */
export const readOrder = (id: number) =>
  Company.services({
    filter: {
      where: { id, deleted: false },
      include: [
        'customer',
        'vehicle',
        'promissoryNotes',
        { relation: 'servicePackages', scope: { include: ['packageParts', 'packageMasters'] } },
      ],
      limit: 1,
    },
  })
