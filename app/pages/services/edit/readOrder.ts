import { Company } from '@api/models/accounts'

/** The order with its repairs and their lines. */
export const readOrder = (id: number) =>
  Company.services({
    filter: {
      where: { id, deleted: false },
      include: [
        'customer',
        'promissoryNotes',
        { relation: 'servicePackages', scope: { include: ['packageParts', 'packageMasters'] } },
      ],
      limit: 1,
    },
  })
