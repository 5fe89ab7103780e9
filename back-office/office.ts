import { createHash, randomUUID } from 'node:crypto';
import { type Company, sampleCompanies } from './areas/companies.ts';
import { sampleUsers, type User } from './areas/users.ts';
import { type Books, sampleBooks } from './books.ts';
import { Refusal } from './message.ts';
import { PushService } from './push-service.ts';

/** A phone, tablet or browser that has signed in. */
export interface Device {
  token: string;
  user: User;
  pushToken?: string;
}

/** The state of a practice back office. Each instance starts from the same sample data and stores what it is sent. */
export class Office {
  version = '27.1.35';
  /** The relay channel that this customer's devices are told to use. */
  readonly relayChannel = 3;
  readonly users = sampleUsers();
  readonly companies = sampleCompanies();
  readonly devices = new Map<string, Device>();
  /** Where the relay sends its notifications. */
  readonly push = new PushService();
  private readonly books = new Map<number, Books>();

  signIn(user: User): Device {
    const content = `${user.id} ${randomUUID()}`;
    return this.remember(Buffer.from(`${content} ${checksum(content)}`).toString('base64'), user);
  }

  /** Tokens contain the user's id, so that a browser stays signed in when the practice back office restarts. */
  deviceOf(token: string): Device | undefined {
    const known = this.devices.get(token);
    if (known) return known;
    const [userId, serial, sum] = Buffer.from(token, 'base64').toString().split(' ');
    const user = this.users.find(({ id }) => id === userId);
    return user && sum === checksum(`${userId} ${serial}`) ? this.remember(token, user) : undefined;
  }

  /** The company with this id. Refuses users who have no access to it. */
  companyFor(user: User, companyId: number): Company {
    const company = this.companies.find(({ id }) => id === companyId);
    if (!company || !user.companyIds.includes(companyId)) throw new Refusal(`Company ${companyId} is not available`);
    return company;
  }

  /** The data of a company that the user has access to. */
  booksFor(user: User, companyId: number): Books {
    return this.booksOf(this.companyFor(user, companyId).id);
  }

  /** A company's data, created from the samples on first use. */
  booksOf(companyId: number): Books {
    const books = this.books.get(companyId) ?? sampleBooks(companyId);
    this.books.set(companyId, books);
    return books;
  }

  private remember(token: string, user: User): Device {
    const device = { token, user };
    this.devices.set(token, device);
    return device;
  }
}

function checksum(content: string): string {
  return createHash('sha256').update(content).digest('hex').slice(0, 16);
}
