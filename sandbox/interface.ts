/** Loads every declaration of the interface, so that the server knows its operations. */
import '../api/models/accounts'
